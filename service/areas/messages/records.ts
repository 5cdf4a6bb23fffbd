import { randomUUID } from 'node:crypto';

import type { DeviceEnvelope, NotificationEnvelope, RecoveryEnvelope } from '../../../src/e2ee/protocol';
import type { Data } from '../../data';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

export interface Conversation {
  id: string;
  memberIds: number[];
  /** Up to when each member has read, by the member's id. */
  readUntil: Record<number, string>;
}

/** What the service has of a message that only its people can read. */
export interface SealedMessage {
  encryptionVersion: string;
  /** Anything but "message" changes an earlier message in place of adding one. */
  eventType: string;
  ciphertext: string;
  cipherNonce: string;
  deviceEnvelopes: DeviceEnvelope[];
  notificationEnvelopes: NotificationEnvelope[];
  recoveryEnvelopes: RecoveryEnvelope[];
  senderDeviceId: string;
  /** As they were when it was sent: the device may have other keys and sessions by the time it is read. */
  senderIdentityKey: string;
  senderSigningKey: string;
  senderSessionGeneration: number;
  attachment: { encryptedBlobId: string; ciphertextSha256: string } | null;
}

export interface Message {
  id: string;
  conversationId: string;
  senderId: number;
  /** Given by the sender's device, so that a repeated sending adds nothing. */
  clientMessageId: string | null;
  createdAt: string;
  /** Empty in encrypted messages. */
  body: string;
  sealed: SealedMessage | null;
}

// Devices put these ids into what they sign and store, and rely on their form.
export const conversations = defineTable<Conversation>('conversations', () => randomUUID());
export const messages = defineTable<Message>('messages', () => randomUUID());

export const conversationsOf = (data: Data, personId: number): Readonly<Conversation>[] =>
  data.table(conversations).filter((one) => one.memberIds.includes(personId));

/** To everybody else a conversation doesn't exist. */
export function ownConversation(data: Data, personId: number, id: string): Readonly<Conversation> {
  const conversation = data.table(conversations).get(id);
  if (!conversation?.memberIds.includes(personId)) throw new Refusal(404, 'This conversation does not exist.');
  return conversation;
}

/** Reactions, edits and deletions are sent like messages, but nobody has to read them. */
export const isReadable = ({ sealed }: Readonly<Message>): boolean => !sealed || sealed.eventType === 'message';

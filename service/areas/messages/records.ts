import { randomUUID } from 'node:crypto';

import type { DeviceEnvelope, NotificationEnvelope, RecoveryEnvelope } from '../../../src/e2ee/protocol';
import type { Data } from '../../data';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';

export interface Conversation {
  id: string;
  /** Whoever started it comes first. */
  memberIds: number[];
  /** Up to when each member has read, by the member's id. */
  readUntil: Record<number, string>;
  createdAt: string;
  /** When its first encrypted message was sent; null before. */
  encryptedSince: string | null;
}

/** A file that everybody may load who knows its address. */
export interface PlainAttachment {
  type: 'image' | 'voice' | 'pdf';
  mimeType: string;
  originalFilename: string;
  /** In bytes. */
  size: number;
  /** 0 for everything but voice notes, as `waveform` and `codec` are empty. */
  durationMs: number;
  /** How loud it is from the beginning to the end, from 0 to 100. */
  waveform: number[];
  codec: string;
  /** A path of this service, such as "/media/demo/messages/coffee.webp". */
  path: string;
}

/** What people wrote without encryption. The app shows such messages, and sends encrypted ones only. */
export interface PlainContent {
  kind: 'text' | 'image' | 'voice' | 'pdf' | 'shared_exercise';
  body: string;
  attachments: PlainAttachment[];
  sharedExerciseId: string | null;
  /** The message of the same conversation that this one answers. */
  replyToId: string | null;
  /** Each person's emoji, by the person's id. */
  reactions: Record<number, string>;
  deletedAt: string | null;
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
  /** Later than `createdAt` once it was edited. */
  updatedAt: string;
  /** Null in encrypted messages, as `sealed` is in the others. */
  plain: PlainContent | null;
  sealed: SealedMessage | null;
}

// Devices put these ids into what they sign and store, and rely on their form.
export const conversations = defineTable<Conversation>('conversations', () => randomUUID());
export const messages = defineTable<Message>('messages', () => randomUUID());

type NewConversation = Pick<Conversation, 'memberIds' | 'createdAt'> & Partial<Conversation>;

export const addConversation = (data: Data, conversation: NewConversation): Readonly<Conversation> =>
  data.table(conversations).insert({ readUntil: {}, encryptedSince: null, ...conversation });

type NewPlainMessage = Pick<Message, 'conversationId' | 'senderId' | 'createdAt'> &
  Partial<Pick<Message, 'updatedAt'> & PlainContent>;

/** Messages of one conversation are added in the order of their times. */
export function addPlainMessage(data: Data, message: NewPlainMessage): Readonly<Message> {
  const { conversationId, createdAt, senderId, updatedAt = createdAt, ...content } = message;
  const plain: PlainContent = {
    kind: 'text',
    body: '',
    attachments: [],
    sharedExerciseId: null,
    replyToId: null,
    reactions: {},
    deletedAt: null,
    ...content,
  };
  const about = { conversationId, senderId, createdAt, updatedAt, clientMessageId: null };
  return data.table(messages).insert({ ...about, plain, sealed: null });
}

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

/** Oldest first, with everything that nobody has to read. */
export const messagesOf = (data: Data, { id }: Readonly<Conversation>) =>
  data.table(messages).having('conversationId', id);

/** From the newest back to the last one read, so that a long conversation costs no more than a short one. */
export function unreadCount(data: Data, conversation: Readonly<Conversation>, personId: number): number {
  const all = messagesOf(data, conversation);
  const readUntil = conversation.readUntil[personId] ?? '';
  let count = 0;
  for (let index = all.length - 1; index >= 0 && all[index]!.createdAt > readUntil; index -= 1) {
    if (all[index]!.senderId !== personId && isReadable(all[index]!)) count += 1;
  }
  return count;
}

export const totalUnreadCount = (data: Data, personId: number): number =>
  conversationsOf(data, personId).reduce((sum, one) => sum + unreadCount(data, one, personId), 0);

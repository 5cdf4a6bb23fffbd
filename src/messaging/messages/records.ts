import type { MessageAttachmentManifest } from '@/e2ee/protocol/shapes';

export interface MessageUserRef {
  id: number;
  username: string;
  avatarUrl: string | null;
}

export interface MessageAttachmentRecord {
  id: number;
  /** "image", "voice" or "pdf". */
  type: string;
  mimeType: string;
  originalFilename: string;
  /** Bytes; 0 when unknown. */
  size: number;
  durationMs: number;
  /** Levels from 0 to 100. */
  waveform: number[];
  codec: string;
  /** What shows or plays it; null as long as this device hasn't got the file. */
  fileUrl: string | null;
  createdAt: string;
  encryptedBlobId?: string;
  ciphertextSha256?: string;
}

export interface MessageSharedExercise {
  id: string;
  name: string;
  thumbnailUrl: string | null;
  ownerUsername: string | null;
}

/** The message that another one answers. */
export interface MessageReplyRef {
  id: string;
  senderUsername: string | null;
  preview: string;
}

export interface MessageReactionCount {
  emoji: string;
  count: number;
}

/** Why a message waits that nobody else could read: the other person has never opened Messages. */
export const WAITS_FOR_READER = 'Waiting for the other person';

export type MessageDeliveryStatus = 'sent' | 'queued' | 'sending' | 'failed';

export interface MessageRecord {
  id: string;
  /** Given by the sender's device, so that a message is known whichever way it comes. */
  clientMessageId: string | null;
  conversationId: string;
  sender: MessageUserRef | null;
  /** "text", "image", "voice", "pdf" or "shared_exercise". */
  kind: string;
  body: string;
  sharedType: string;
  sharedId: string;
  sharedExercise: MessageSharedExercise | null;
  attachments: MessageAttachmentRecord[];
  reactions: MessageReactionCount[];
  myReaction: string | null;
  replyTo: MessageReplyRef | null;
  deletedAt: string | null;
  createdAt: string;
  updatedAt: string;
  /** Anything but "sent" waits in this device's outbox. */
  deliveryStatus: MessageDeliveryStatus;
  sendError: string;
  encryptionVersion: string;
  /** This device can't open it, yet or ever: it shows that there is a message, and not what it says. */
  isClosed?: true;
  /** Who reacted with what, by user id. Only in encrypted messages: the server can't count their reactions. */
  encryptedReactionActors?: Record<string, string>;
}

export interface ConversationRecord {
  id: string;
  type: string;
  participants: MessageUserRef[];
  otherParticipant: MessageUserRef | null;
  lastMessage: MessageRecord | null;
  unreadCount: number;
  otherOnline: boolean;
  otherLastReadAt: string | null;
  createdAt: string;
  updatedAt: string;
  /** "legacy_v1", or that of encrypted messages. */
  cryptoMode: string;
  e2eeReady: boolean;
  e2eeStartedAt: string | null;
}

/** What is encrypted of a message. */
export interface MessageInnerPayload {
  version: 1;
  /** "message", or what it does to an earlier one: "reaction", "delete", anything else edits it. */
  eventType: string;
  kind: string;
  body: string;
  replyTo: MessageReplyRef | null;
  sharedType: string;
  sharedId: string;
  sharedExercise: MessageSharedExercise | null;
  attachment: MessageAttachmentManifest | null;
  targetMessageId?: string;
  reactionEmoji: string;
  createdAt: string;
}

/** A decrypted event that changes an earlier message in place of adding one. */
export interface MessageControlEvent {
  eventType: string;
  /** "" for an event that this device can't open: it changes nothing. */
  targetMessageId: string;
  /** "" takes the actor's reaction back. */
  reactionEmoji: string;
  actorUserId: number;
  createdAt: string;
  payload: MessageInnerPayload;
}

/** However many bytes its signs take, a text of this length fits into a message. */
export const LONGEST_TEXT = 100_000;

const PREVIEWS: Record<string, string> = {
  image: '📷 Photo',
  pdf: '📄 PDF',
  voice: '🎤 Voice message',
  shared_exercise: '💪 Exercise',
};

/** What an answer quotes of the message. */
export const replyPreviewText = ({ body, kind }: Pick<MessageRecord, 'body' | 'kind'>): string =>
  body || (PREVIEWS[kind] ?? 'Message');

import { read } from '@/core/api/fields';

import { normalizeUser } from '../messages/plainMessage';
import {
  replyPreviewText,
  type MessageInnerPayload,
  type MessageRecord,
  type MessageReplyRef,
  type MessageSharedExercise,
  type MessageUserRef,
} from '../messages/records';

/** An attachment before it is encrypted: a file of this device. */
export interface MessageAttachmentDraft {
  uri: string;
  name: string;
  /** Its MIME type. */
  type: string;
  kind: 'image' | 'voice' | 'pdf';
  durationMs?: number;
  /** Levels from 0 to 100. */
  waveform?: number[];
  codec?: string;
}

/** An attachment of which the device has a copy before its message is sent: then both outlive the page from the tap on. */
export interface KeptAttachment extends MessageAttachmentDraft {
  kept?: {
    /** The message that the copy is sealed for. */
    clientMessageId: string;
    copy: MessageOutboxAttachment;
  };
}

export interface MessageOutboxAttachment extends MessageAttachmentDraft {
  /** With it, `uri` names a copy that is sealed on this device; without it, what the person picked. */
  localEncryptedNonce?: string;
}

/** What is uploaded. It is made once, so that every further try sends the same. */
export interface PreparedEncryptedUpload {
  fields: Record<string, string>;
  attachment: {
    encryptedBlobId: string;
    ciphertextSha256: string;
    uri: string;
    name: string;
    type: string;
    kind: string;
  } | null;
}

/** A message or reaction that the server hasn't got yet. */
export interface MessageOutboxEntry {
  clientMessageId: string;
  conversationId: string;
  sender: MessageUserRef;
  body: string;
  attachment: MessageOutboxAttachment | null;
  sharedExerciseId: string;
  sharedExercise: MessageSharedExercise | null;
  replyToId: string;
  replyTo: MessageReplyRef | null;
  createdAt: string;
  status: 'queued' | 'failed';
  attempts: number;
  /** For the person. */
  lastError: string;
  lastErrorCode: string;
  eventType: 'message' | 'reaction';
  /** The message that a reaction belongs to, and its emoji; "" takes it back. */
  targetMessageId: string;
  reactionEmoji: string;
  preparedEncryption: PreparedEncryptedUpload | null;
  /** How often it was encrypted anew because people or devices had changed meanwhile. */
  directoryReprepareCount: number;
  /** How often the time for it ran out. */
  timeouts: number;
}

/** Null for what could never be sent. Whether a send was cut short makes no difference: it begins again. */
export function readOutboxEntry(stored: object): MessageOutboxEntry | null {
  const entry = stored as Partial<Omit<MessageOutboxEntry, 'status'>> & { status?: string };
  const sender = normalizeUser(entry.sender);
  const { clientMessageId, conversationId } = entry;
  if (typeof clientMessageId !== 'string' || typeof conversationId !== 'string' || !sender || sender.id <= 0)
    return null;
  const { number, text } = read(stored);
  return {
    clientMessageId,
    conversationId,
    sender,
    body: text('body'),
    attachment: entry.attachment ?? null,
    sharedExerciseId: text('sharedExerciseId'),
    sharedExercise: entry.sharedExercise ?? null,
    replyToId: text('replyToId'),
    replyTo: entry.replyTo ?? null,
    createdAt: text('createdAt'),
    status: entry.status === 'failed' ? 'failed' : 'queued',
    attempts: number('attempts'),
    lastError: text('lastError'),
    lastErrorCode: text('lastErrorCode'),
    eventType: entry.eventType === 'reaction' ? 'reaction' : 'message',
    targetMessageId: text('targetMessageId'),
    reactionEmoji: text('reactionEmoji'),
    preparedEncryption: entry.preparedEncryption ?? null,
    directoryReprepareCount: number('directoryReprepareCount'),
    timeouts: number('timeouts'),
  };
}

/** More than anybody sees of it on its one line. */
const LONGEST_PREVIEW = 500;

export const compactReply = (message: MessageRecord | null | undefined): MessageReplyRef | null =>
  message
    ? {
        id: message.id,
        senderUsername: message.sender?.username ?? null,
        preview: replyPreviewText(message).slice(0, LONGEST_PREVIEW),
      }
    : null;

const kindOf = ({ attachment, sharedExerciseId }: MessageOutboxEntry) =>
  attachment?.kind ?? (sharedExerciseId ? 'shared_exercise' : 'text');

/** What is encrypted. The attachment joins it once it is encrypted itself. */
export const toPayload = (entry: MessageOutboxEntry): MessageInnerPayload => ({
  version: 1,
  eventType: entry.eventType,
  kind: kindOf(entry),
  body: entry.body,
  replyTo: entry.replyTo,
  sharedType: entry.sharedExerciseId ? 'exercise' : '',
  sharedId: entry.sharedExerciseId,
  sharedExercise: entry.sharedExercise,
  attachment: null,
  ...(entry.targetMessageId && { targetMessageId: entry.targetMessageId }),
  reactionEmoji: entry.reactionEmoji,
  createdAt: entry.createdAt,
});

/** Under which a waiting message stands in its conversation. */
export const localId = (clientMessageId: string): string => `local:${clientMessageId}`;
export const isLocalId = (id: string): boolean => id.startsWith(localId(''));

/** How a waiting message stands there. `uri` is the file that shows or plays its attachment. */
export function optimisticMessageFor(entry: MessageOutboxEntry, version: string, uri?: string): MessageRecord {
  const { attachment, clientMessageId, createdAt, sharedExerciseId } = entry;
  return {
    id: localId(clientMessageId),
    clientMessageId,
    conversationId: entry.conversationId,
    sender: entry.sender,
    kind: kindOf(entry),
    body: entry.body,
    sharedType: sharedExerciseId ? 'exercise' : '',
    sharedId: sharedExerciseId,
    sharedExercise: entry.sharedExercise,
    attachments: attachment
      ? [
          {
            id: -1,
            type: attachment.kind,
            mimeType: attachment.type,
            originalFilename: attachment.name,
            size: 0,
            durationMs: attachment.durationMs ?? 0,
            waveform: attachment.waveform ?? [],
            codec: attachment.codec ?? '',
            fileUrl: uri ?? (attachment.localEncryptedNonce ? null : attachment.uri),
            createdAt,
          },
        ]
      : [],
    reactions: [],
    myReaction: null,
    replyTo: entry.replyTo,
    deletedAt: null,
    createdAt,
    updatedAt: createdAt,
    deliveryStatus: entry.status,
    sendError: entry.lastError,
    encryptionVersion: version,
    encryptedReactionActors: {},
  };
}

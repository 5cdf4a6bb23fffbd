// What the server itself can read: people, and the messages from before encryption.
import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';

import type {
  MessageAttachmentRecord,
  MessageRecord,
  MessageReplyRef,
  MessageSharedExercise,
  MessageUserRef,
} from './records';

export const LEGACY_VERSION = 'legacy_v1';

/** More bars than anybody records; a payload may hold what its sender likes. */
const MAX_WAVEFORM = 128;

/**
 * `typeof null` is "object" too, hence the second check. Arrays pass.
 */
export const isRecord = (value: unknown): value is object => typeof value === 'object' && value !== null;

/**
 * Anything but an object gives null, so a message without a sender keeps `sender: null` and not a
 * user with empty fields.
 */
export function normalizeUser(user: unknown): MessageUserRef | null {
  if (!isRecord(user)) return null;
  const { number, text } = read(user);
  return { id: number('id'), username: text('username'), avatarUrl: getFullUrl(text('avatarUrl')) };
}

/**
 * Cuts first, so that a huge list costs no more than 128 steps, then forces each level into 0 to
 * 100: `[150, -3, 'x', '42']` becomes `[100, 0, 0, 42]`. What isn't a list gives an empty one.
 */
export function readWaveform(levels: unknown): number[] {
  if (!Array.isArray(levels)) return [];
  return levels.slice(0, MAX_WAVEFORM).map((level) => Math.min(100, Math.max(0, Number(level) || 0)));
}

function normalizeAttachment(attachment: object): MessageAttachmentRecord {
  const { number, text, value } = read(attachment);
  return {
    id: number('id'),
    type: text('type') || 'image',
    mimeType: text('mimeType'),
    originalFilename: text('originalFilename'),
    size: number('size'),
    durationMs: number('durationMs'),
    waveform: readWaveform(value('waveform')),
    codec: text('codec'),
    fileUrl: getFullUrl(text('fileUrl')),
    createdAt: text('createdAt'),
  };
}

export function readSharedExercise(exercise: unknown): MessageSharedExercise | null {
  if (!isRecord(exercise)) return null;
  const { text } = read(exercise);
  return {
    id: text('id'),
    name: text('name'),
    thumbnailUrl: getFullUrl(text('thumbnailUrl')),
    ownerUsername: text('ownerUsername', null),
  };
}

/**
 * Without an object there is no quote at all: null tells a plain message from an answer whose
 * preview is empty.
 */
export function readReplyTo(reply: unknown): MessageReplyRef | null {
  if (!isRecord(reply)) return null;
  const { text } = read(reply);
  return { id: text('id'), senderUsername: text('senderUsername', null), preview: text('preview') };
}

/**
 * Empty texts become null where null means "none": no name from the device, no reaction, not
 * deleted. The status is always "sent", which sorts the record by its time among the others; one
 * that is queued or being sent would stand below them. `isClosed` stays unset, so such a message
 * never keeps a conversation from being marked as read.
 */
export function normalizeLegacyMessage(message: unknown): MessageRecord {
  const { list, text, value } = read(message);
  return {
    id: text('id'),
    clientMessageId: text('clientMessageId') || null,
    conversationId: text('conversation') || text('conversationId'),
    sender: normalizeUser(value('sender')),
    kind: text('kind') || 'text',
    body: text('body'),
    sharedType: text('sharedType'),
    sharedId: text('sharedId'),
    sharedExercise: readSharedExercise(value('sharedExercise')),
    attachments: list('attachments', normalizeAttachment),
    reactions: list('reactions', (reaction) => {
      // Renamed because `text` of the outer scope reads from the message, not from this reaction.
      const { number, text: textOf } = read(reaction);
      return { emoji: textOf('emoji'), count: number('count') };
    }),
    myReaction: text('myReaction') || null,
    replyTo: readReplyTo(value('replyTo')),
    deletedAt: text('deletedAt') || null,
    createdAt: text('createdAt'),
    updatedAt: text('updatedAt'),
    deliveryStatus: 'sent',
    sendError: '',
    encryptionVersion: LEGACY_VERSION,
  };
}

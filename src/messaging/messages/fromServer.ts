// Messages and conversations as the server sends them, plain and encrypted.
import { read } from '@/core/api/fields';
import { rememberViewer } from '@/core/session/viewer';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import type { AttachmentOfMessage } from '@/e2ee/messages/attachments';
import type { MessageAttachmentManifest } from '@/e2ee/protocol/shapes';
import { e2eeApiErrorCode, isPassingFailure, STATE_INACTIVE } from '@/e2ee/runtime/errors';

import {
  isRecord,
  LEGACY_VERSION,
  normalizeLegacyMessage,
  normalizeUser,
  readReplyTo,
  readSharedExercise,
  readWaveform,
} from './plainMessage';
import type {
  ConversationRecord,
  MessageAttachmentRecord,
  MessageControlEvent,
  MessageInnerPayload,
  MessageRecord,
} from './records';

/**
 * Compared exactly with the message's own encryptionVersion, so a message with a missing or
 * different version is read as a plain one.
 */
const { E2EE_VERSION } = messageE2eeCoordinator;

const ENCRYPTED = '🔒 Encrypted message';
const UNAVAILABLE = '🔒 Message unavailable on this device';

/**
 * Callers must look at `type` first: a message stands in the list by itself, while a control event
 * acts on another message named by its targetMessageId.
 */
export type NormalizedMessageEvent =
  | {
      type: 'message';
      message: MessageRecord;
      /** The encrypted file that came with it. */
      file?: AttachmentOfMessage;
    }
  | { type: 'control'; control: MessageControlEvent };

/** The sender's device has written it, not the server: each member counts only as what it should be. */
function readPayload(payload: unknown): MessageInnerPayload {
  const { text, value } = read(payload);
  // A member of another type becomes an empty string instead of being turned into text. A `kind`
  // of 7, for example, gives '' here and then falls back to 'text'.
  const textual = (name: string) => (typeof value(name) === 'string' ? text(name) : '');
  // Being a record is all that is checked here. The members are read one at a time through `read`
  // when attachmentFrom builds the attachment.
  const attachment = value('attachment');
  return {
    version: 1,
    eventType: textual('eventType'),
    kind: textual('kind') || 'text',
    body: textual('body'),
    replyTo: readReplyTo(value('replyTo')),
    sharedType: textual('sharedType'),
    sharedId: text('sharedId'),
    sharedExercise: readSharedExercise(value('sharedExercise')),
    attachment: isRecord(attachment) ? (attachment as MessageAttachmentManifest) : null,
    targetMessageId: text('targetMessageId'),
    reactionEmoji: textual('reactionEmoji'),
    createdAt: textual('createdAt'),
  };
}

/**
 * Stands in for the payload of a control event that couldn't be opened, so that `control.payload`
 * is never null. Its texts are empty, its kind is 'text' and its attachment is null. All such
 * events share this one object, so nothing may write into it.
 */
const closedPayload: MessageInnerPayload = readPayload({});

/** The device may be prepared anew meanwhile, and opens it then. */
async function decrypt(viewerId: number, message: unknown): Promise<unknown> {
  // Taken before the first wait, so that the check after a failure compares with the viewer who
  // asked.
  const isSameViewer = rememberViewer();
  try {
    return await messageE2eeCoordinator.decryptMessagePayload(viewerId, message);
  } catch (error) {
    // Only an inactive state is worth a second try, and only while the same viewer is there: after
    // a change of account, viewerId would belong to the former one. There is one retry, whose
    // failure goes to openPayload like any other.
    if (e2eeApiErrorCode(error) !== STATE_INACTIVE || !isSameViewer()) throw error;
    return messageE2eeCoordinator.decryptMessagePayload(viewerId, message);
  }
}

/** Rejects when it isn't the message that failed: this device isn't ready, or a request got lost. */
async function openPayload(viewerId: number, message: unknown): Promise<MessageInnerPayload | null> {
  // Stands outside the try on purpose: if the device can't be made ready, the call rejects.
  // Inside, the failure could be taken for a broken message and end as null.
  await messageE2eeCoordinator.ensureMessageE2ee(viewerId);
  try {
    return readPayload(await decrypt(viewerId, message));
  } catch (error) {
    // Passing failures go on to the caller, who may try again. As null they would turn into a
    // closed message, as if the message itself were at fault.
    if (isPassingFailure(error)) throw error;
    // Both branches end in null and differ only in what is logged, so one message that can't be
    // read doesn't stop the others on its page.
    if (messageE2eeCoordinator.isMessageUnavailableOnDeviceError(error)) {
      console.warn('[messages] Encrypted history is unavailable on this device.');
    } else {
      console.warn('[messages] Isolated malformed encrypted message.', error);
    }
    return null;
  }
}

/**
 * Joins two sources: the decrypted manifest describes the file, while the server's record gives
 * only the id and the time. Without a time there, the message's own is taken. fileUrl stays null
 * because the file hasn't been fetched yet.
 */
function attachmentFrom(manifest: MessageAttachmentManifest, raw: unknown, sentAt: string): MessageAttachmentRecord {
  const { number, text, value } = read(manifest);
  const stored = read(raw);
  return {
    id: stored.number('id'),
    type: text('kind') || 'image',
    mimeType: text('mimeType'),
    originalFilename: text('name'),
    size: number('size'),
    durationMs: number('durationMs'),
    waveform: readWaveform(value('waveform')),
    codec: text('codec'),
    fileUrl: null,
    createdAt: stored.text('createdAt') || sentAt,
    encryptedBlobId: text('blobId'),
    ciphertextSha256: text('ciphertextSha256'),
  };
}

/**
 * Opens a message of the server for the viewer; without one, encrypted messages stay closed. Rejects when a later try may
 * open it. The file of an encrypted attachment isn't fetched yet: a text must not wait for pictures.
 */
export async function normalizeMessageEvent(message: unknown, viewerId: number): Promise<NormalizedMessageEvent> {
  // Needed for encrypted messages too: ids, sender and times come from this reading, and the
  // decrypted members are laid over it below.
  const plain = normalizeLegacyMessage(message);
  const { text, value } = read(message);
  if (text('encryptionVersion') !== E2EE_VERSION) return { type: 'message', message: plain };

  // Without a viewer the coordinator isn't asked at all, so this path can't fail for want of keys.
  // openLastMessage relies on that when it calls again with 0.
  const payload = viewerId > 0 ? await openPayload(viewerId, message) : null;
  // The type outside the encryption wins over the one inside. A control event that names its type
  // outside is therefore recognised even if its payload stays closed; with neither type known, it
  // counts as a message.
  const eventType = text('eventType') || payload?.eventType || 'message';
  if (eventType !== 'message') {
    const { targetMessageId = '', reactionEmoji } = payload ?? closedPayload;
    const { createdAt, sender } = plain;
    // The actor is the sender named by the server, not anything in the payload; 0 means that no
    // sender is known.
    const actorUserId = sender?.id ?? 0;
    return {
      type: 'control',
      control: { eventType, targetMessageId, reactionEmoji, actorUserId, createdAt, payload: payload ?? closedPayload },
    };
  }
  if (!payload) {
    const body = viewerId > 0 ? UNAVAILABLE : ENCRYPTED;
    const closed = { kind: 'text', body, attachments: [], encryptionVersion: E2EE_VERSION };
    // `closed` comes after `plain` so that its body and empty attachments win. isClosed is what
    // later keeps the message out of the device's kept copy and lets the conversation be loaded
    // again once the vault opens.
    return { type: 'message', message: { ...plain, ...closed, isClosed: true } };
  }

  const { attachment, body, kind, replyTo, sharedExercise, sharedId, sharedType } = payload;
  // The server's time goes first, and the time written by the sender's device fills in only where
  // that is empty. updatedAt falls back to the result.
  const createdAt = plain.createdAt || payload.createdAt;
  const files = value('attachments');
  // The payload carries a single manifest, so only the first record of the server can belong to
  // it.
  const rawAttachment: unknown = Array.isArray(files) ? files[0] : undefined;
  const { clientMessageId, conversationId } = plain;
  // The order of the spreads matters: decrypted members replace the plain ones, and the fixed
  // values after them replace whatever the server sent for reactions and deletion.
  return {
    type: 'message',
    message: {
      ...plain,
      ...{ body, kind, replyTo, sharedExercise, sharedId, sharedType },
      attachments: attachment ? [attachmentFrom(attachment, rawAttachment, createdAt)] : [],
      reactions: [],
      myReaction: null,
      deletedAt: null,
      createdAt,
      updatedAt: plain.updatedAt || createdAt,
      encryptionVersion: E2EE_VERSION,
      encryptedReactionActors: {},
    },
    file: attachment
      ? { payload: { attachment }, rawAttachment, conversationId, clientMessageId: clientMessageId ?? '' }
      : undefined,
  };
}

/** One message that can't be opened at this moment keeps nobody from the list: it stays closed until the next load. */
const openLastMessage = (message: unknown, viewerId: number): Promise<NormalizedMessageEvent> =>
  normalizeMessageEvent(message, viewerId).catch(() => normalizeMessageEvent(message, 0));

export async function normalizeConversation(conversation: unknown, viewerId: number): Promise<ConversationRecord> {
  const { flag, list, number, text, value } = read(conversation);
  const last = value('lastMessage');
  // lastMessage ends as null in two cases: the server sent none, or the newest entry is a control
  // event, which has no text to show in the list.
  const event = last ? await openLastMessage(last, viewerId) : undefined;
  return {
    id: text('id'),
    type: text('type') || 'direct',
    participants: list('participants', normalizeUser),
    otherParticipant: normalizeUser(value('otherParticipant')),
    lastMessage: event?.type === 'message' ? event.message : null,
    unreadCount: number('unreadCount'),
    otherOnline: flag('otherOnline'),
    otherLastReadAt: text('otherLastReadAt') || null,
    createdAt: text('createdAt'),
    updatedAt: text('updatedAt'),
    cryptoMode: text('cryptoMode') || LEGACY_VERSION,
    e2eeReady: flag('e2eeReady'),
    e2eeStartedAt: text('e2eeStartedAt') || null,
  };
}

import { refusalText } from '@/core/api/apiError';
import { hasLatelyAnswered } from '@/core/api/apiRequest';
import { ApiRequestError, client } from '@/core/api/client';
import { getIsOnline } from '@/core/connectivity';
import { outboxRetryDelayMs } from '@/core/queue/rules';
import { messageE2eeCoordinator } from '@/e2ee/coordinator';
import {
  e2eeApiErrorCode,
  e2eeApiErrorDetail,
  isDeviceRefused,
  isPassingFailure,
  isSilence,
} from '@/e2ee/runtime/errors';

import { WAITS_FOR_READER } from '../messages/records';
import { keepEncryptedFile, PreparedFileGone, requireEncryptedFile } from './files';
import { toPayload, type MessageOutboxEntry, type PreparedEncryptedUpload } from './records';

const TEXT_TIME_LIMIT = 15_000;
const FILE_TIME_LIMIT = 60_000;
const LONGEST_FILE_TIME_LIMIT = 600_000;

/** Encrypts a message for all who read its conversation. `uri` is the open file of its attachment. */
export async function prepareUpload(entry: MessageOutboxEntry, uri?: string): Promise<PreparedEncryptedUpload> {
  const { attachment, clientMessageId, conversationId, sender } = entry;
  const { encryptedAttachment, ...envelope } = await messageE2eeCoordinator.encryptMessagePayload({
    userId: sender.id,
    conversationId,
    clientMessageId,
    payload: toPayload(entry),
    attachment: attachment && uri ? { ...attachment, uri } : null,
  });
  return {
    fields: {
      clientMessageId,
      encryptionVersion: envelope.encryptionVersion,
      senderDeviceId: envelope.senderDeviceId,
      eventType: envelope.eventType,
      ciphertext: envelope.ciphertext,
      cipherNonce: envelope.cipherNonce,
      // Lists travel as texts, since a form with a file holds nothing else.
      deviceEnvelopes: JSON.stringify(envelope.deviceEnvelopes),
      notificationEnvelopes: JSON.stringify(envelope.notificationEnvelopes),
      recoveryEnvelopes: JSON.stringify(envelope.recoveryEnvelopes),
      skippedDeviceIds: JSON.stringify(envelope.skippedDeviceIds),
    },
    attachment: encryptedAttachment ? await keepEncryptedFile(clientMessageId, encryptedAttachment) : null,
  };
}

/** A photo that a weak connection carries slowly must get through at last: each time it has twice as long. */
const fileTimeLimit = (timeouts: number) => Math.min(LONGEST_FILE_TIME_LIMIT, FILE_TIME_LIMIT * 2 ** timeouts);

/** Gives the message as the server has stored it. Sent again, it is still one. */
export async function postUpload(
  { conversationId, timeouts }: Pick<MessageOutboxEntry, 'conversationId' | 'timeouts'>,
  upload: PreparedEncryptedUpload,
): Promise<unknown> {
  const path = `/api/messages/conversations/${encodeURIComponent(conversationId)}/messages/`;
  const { attachment, fields } = upload;
  if (!attachment) return (await client.post(path, fields, { timeout: TEXT_TIME_LIMIT })).data;
  const { ciphertextSha256, encryptedBlobId, name, type, uri } = attachment;
  await requireEncryptedFile(uri);
  const texts = Object.entries({ ...fields, encryptedBlobId, ciphertextSha256 });
  const parts = [
    ...texts.map(([field, value]) => ({ name: field, value })),
    { name: 'attachment', file: { uri, name, type } },
  ];
  return (await client.post(path, { parts }, { timeout: fileTimeLimit(timeouts) })).data;
}

export const DIRECTORY_CHANGED = 'message_delivery_directory_changed';
const TIMED_OUT = 'ECONNABORTED';
/** Nobody but the sender could read the message: the other person has never opened their messages. */
const NOBODY_READS = 'message_recipient_not_ready';
/** This device was removed on another one, and goes on once its owner has let it in again. */
const AWAITS_APPROVAL = 'message_device_recovery_approval_pending';

interface Verdict {
  change: Partial<MessageOutboxEntry>;
  /** Missing for what only the person can try again. */
  retryInMs?: number;
}

/** The shortest time from one try to the next. */
const SHORT_PAUSE = 1000;

/**
 * The wait grows as long as nothing gets through. On a line that only loses some answers the next try may be luckier, so
 * that it follows at once when this one took its time.
 */
function pauseAfter(error: unknown, attempts: number, tookMs: number): number {
  if (!isSilence(error)) return outboxRetryDelayMs(attempts);
  const isReachable = getIsOnline() && hasLatelyAnswered();
  // A phone that finds its network may set its clock back.
  return Math.max(0, (isReachable ? SHORT_PAUSE : outboxRetryDelayMs(attempts)) - Math.max(0, tookMs));
}

/** What becomes of an entry whose sending has failed after that time. */
export function judgeFailure(entry: MessageOutboxEntry, error: unknown, tookMs = 0): Verdict {
  const code = e2eeApiErrorCode(error);
  if (code === DIRECTORY_CHANGED && entry.directoryReprepareCount < 1) {
    const lastError = 'Refreshing encrypted recipients';
    const directoryReprepareCount = entry.directoryReprepareCount + 1;
    return {
      change: { preparedEncryption: null, directoryReprepareCount, lastError },
      retryInMs: outboxRetryDelayMs(0),
    };
  }
  const attempts = entry.attempts + 1;
  if (code === NOBODY_READS) {
    return { change: { attempts, lastError: WAITS_FOR_READER }, retryInMs: outboxRetryDelayMs(attempts) };
  }
  if (isPassingFailure(error) || isSilence(error) || code === AWAITS_APPROVAL || !getIsOnline()) {
    const timeouts = entry.timeouts + (code === TIMED_OUT ? 1 : 0);
    return {
      change: { attempts, timeouts, lastError: 'Waiting for connection' },
      retryInMs: pauseAfter(error, attempts, tookMs),
    };
  }
  // What a removed device has encrypted is refused for good.
  const anew = isDeviceRefused(error) || error instanceof PreparedFileGone ? { preparedEncryption: null } : {};
  const ofFile = error instanceof ApiRequestError ? refusalText(error, 'attachment') : undefined;
  const lastError = ofFile ?? e2eeApiErrorDetail(error, 'Failed to send message.');
  return { change: { ...anew, attempts, lastError, lastErrorCode: code, status: 'failed' } };
}

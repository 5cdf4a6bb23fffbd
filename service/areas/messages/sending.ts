/*
 * Reads what a device sends for an encrypted message, and checks it against the conversation's
 * directory. The readers settle the form of each field: the encrypted content, the envelopes for
 * devices, notifications and recovery, and the description of an attached file.
 * `requireCurrentDirectory` then takes the lists that were read and compares them with the devices
 * and vaults of now. The service handles ciphertext throughout and never opens it here.
 */
import {
  E2EE_VERSION,
  LOCAL_ENVELOPE_SCHEME,
  MESSAGE_RECOVERY_ENVELOPE_SCHEME,
  SESSION_ENVELOPE_SCHEME,
  MOST_CONTENT_BYTES,
} from '../../../src/e2ee/protocol';
import type { Data } from '../../data';
import { distinct, listOf, number, oneOf, optional, record, text, uuid, type Reader } from '../../input';
import { Refusal } from '../../refusal';
import { directoryOf } from './directory';
import { base64, nonce, publicKey } from './fields';
import type { Conversation } from './records';

const MOST_ENVELOPES = 200;
/**
 * A wrapped key of 32 bytes and its tag of 16, 48 together. Recovery envelopes use it as minimum
 * and maximum, so no other length passes.
 */
const KEY_AND_TAG = 32 + 16;

/** Lists travel as JSON texts, so that a form with a file can hold them too. */
const jsonListOf =
  <T>(reader: Reader<T>): Reader<T[]> =>
  (value, name) => {
    // Unknown until `listOf` has checked it, since valid JSON may hold anything.
    let list: unknown;
    try {
      // A missing field becomes the text "undefined", which is no JSON, and so ends in the refusal
      // below like other malformed text.
      list = JSON.parse(String(value));
    } catch {
      throw new Refusal(400, `"${name}" must be a list as JSON text.`);
    }
    // Stands outside the `try`, so that a refusal of a single entry keeps its own message and
    // isn't replaced by the one about JSON.
    return listOf(reader, { max: MOST_ENVELOPES })(list, name);
  };

const readDeviceEnvelope = record({
  deviceId: uuid,
  scheme: oneOf(SESSION_ENVELOPE_SCHEME, LOCAL_ENVELOPE_SCHEME),
  messageType: number({ min: -1, max: 1, whole: true }),
  ciphertext: base64({ max: 10_000 }),
  nonce: optional(nonce, undefined),
});

export const readRecoveryEnvelope = record({
  userId: number({ min: 1, max: Number.MAX_SAFE_INTEGER, whole: true }),
  vaultEpoch: number({ min: 1, max: Number.MAX_SAFE_INTEGER, whole: true }),
  scheme: oneOf(MESSAGE_RECOVERY_ENVELOPE_SCHEME),
  ephemeralPublicKey: publicKey,
  nonce,
  ciphertext: base64({ min: KEY_AND_TAG, max: KEY_AND_TAG }),
});

const readNotificationEnvelope = record({
  deviceId: uuid,
  ephemeralPublicKey: publicKey,
  nonce: base64({ min: 12, max: 12 }),
  ciphertext: base64({ max: 10_000 }),
});

/**
 * Plain fields are read as they are, and the four lists from JSON text. One list holds at most 200
 * entries, whichever kind it is.
 */
export const readSending = record({
  clientMessageId: uuid,
  encryptionVersion: oneOf(E2EE_VERSION),
  senderDeviceId: uuid,
  eventType: text({ min: 1, max: 50 }),
  ciphertext: base64({ max: MOST_CONTENT_BYTES }),
  cipherNonce: nonce,
  deviceEnvelopes: jsonListOf(readDeviceEnvelope),
  notificationEnvelopes: jsonListOf(readNotificationEnvelope),
  recoveryEnvelopes: jsonListOf(readRecoveryEnvelope),
  skippedDeviceIds: distinct(jsonListOf(uuid)),
});

/** Beside a file, which is encrypted like everything else. */
export const readAttachment = record({
  encryptedBlobId: uuid,
  // A reader written by hand, as the form matters beyond the length: exactly 64 digits, and
  // capitals are refused, so that one digest has one spelling.
  ciphertextSha256: (value, name) => {
    if (typeof value === 'string' && /^[0-9a-f]{64}$/.test(value)) return value;
    throw new Refusal(400, `"${name}" must be a digest in lower-case hexadecimal digits.`);
  },
});

type Recipients = Pick<ReturnType<typeof readSending>, 'deviceEnvelopes' | 'recoveryEnvelopes' | 'skippedDeviceIds'>;

const sameEntries = (a: string[], b: string[]) => a.length === b.length && new Set([...a, ...b]).size === a.length;

/**
 * Refuses what was encrypted for others than those who belong to the conversation by now. The sender's device then
 * encrypts it anew, so that nobody misses it and no removed device can read it.
 */
export function requireCurrentDirectory(data: Data, conversation: Readonly<Conversation>, sending: Recipients): void {
  // Looked up at the time of sending, because devices may have come or gone since the sender asked
  // for the recipients.
  const { devices, vaults } = directoryOf(data, conversation);
  const reached = sending.deviceEnvelopes.map(({ deviceId }) => deviceId);
  // Vaults are compared by person and epoch together. If person 7 has moved from epoch 2 to 3, the
  // envelope gives "7 2" and the directory "7 3", and the sending is refused. The space keeps
  // person 1 with epoch 12 apart from person 11 with epoch 2.
  const isCurrent =
    sameEntries(
      [...reached, ...sending.skippedDeviceIds],
      devices.map(({ deviceId }) => deviceId),
    ) &&
    sameEntries(
      sending.recoveryEnvelopes.map(({ userId, vaultEpoch }) => `${userId} ${vaultEpoch}`),
      vaults.map(({ epoch, personId }) => `${personId} ${epoch}`),
    );
  if (!isCurrent) {
    // Lets the device tell this 409 from others by a fixed code, without reading the sentence.
    const code = 'message_delivery_directory_changed';
    throw new Refusal(409, 'The devices of this conversation have changed. Try again.', { code });
  }
}

// What a push shows of a message. Each device of another member gets it encrypted for itself.
import { read } from '@/core/api/fields';
import { randomBytes } from '@/native/random';

import { loadSecureRandomKey, notificationUser } from '../device/secrets';
import { NOTIFICATION_KEY } from '../device/storageKeys';
import { bytesOf, fromBase64, textOf } from '../protocol/bytes';
import { exchangeWith, sealNotificationEnvelope, type Exchange } from '../protocol/envelopes';
import { deriveKey, KEY_LENGTH, openPreview, sharedSecret } from '../protocol/sealing';
import type { NotificationEnvelope } from '../protocol/shapes';
import type { MessageDeviceRecord } from './recipients';

const MAX_LENGTH = 180;
const NONCE_LENGTH = 12;

const SENT: Record<string, string> = {
  image: '📷 Sent a photo',
  pdf: '📄 Sent a document',
  voice: '🎤 Sent a voice message',
  shared_exercise: '\u{1F3CB}\uFE0F Shared an exercise',
};

/** What belongs to the sign before it: the second half of an emoji, its colour or form, what is joined to it, accents. */
const CONTINUES = /^(?:[\uDC00-\uDFFF\u200D\uFE0F\u20E3\u0300-\u036F]|\uD83C[\uDFFB-\uDFFF]|\uDB40)/;
const HALF_FLAG = /(?:\uD83C[\uDDE6-\uDDFF])+$/;

function cutsThroughSign(text: string, end: number): boolean {
  const before = text.slice(0, end);
  const after = text.slice(end);
  if (CONTINUES.test(after) || before.endsWith('\u200D')) return true;
  // Two letters make a flag.
  const letters = HALF_FLAG.exec(before)?.[0].length ?? 0;
  return letters % 4 === 2 && /^\uD83C[\uDDE6-\uDDFF]/.test(after);
}

export function notificationPreview(payload: unknown): string {
  const { text } = read(payload);
  const body = text('body');
  if (body === '') return SENT[text('kind')] ?? 'Sent a message';
  if (body.length <= MAX_LENGTH) return body;
  let end = MAX_LENGTH - 1;
  while (end > 0 && cutsThroughSign(body, end)) end -= 1;
  return `${body.slice(0, end)}…`;
}

/** The sender's own devices need no push. */
export const isMessageNotificationTarget = (device: Pick<MessageDeviceRecord, 'userId'>, senderId: number): boolean =>
  device.userId !== senderId;

/** Nothing for the device that sends, and for one without a valid key: its user sees that there is a message. */
export function notificationEnvelope(
  device: MessageDeviceRecord,
  conversationId: string,
  preview: string,
): NotificationEnvelope | undefined {
  if (!device.notificationPublicKey || device.isCurrentDevice) return undefined;
  let exchange: Exchange;
  try {
    const theirs = bytesOf(device.notificationPublicKey, KEY_LENGTH, 'Notification public key');
    exchange = exchangeWith(theirs, randomBytes(KEY_LENGTH));
  } catch {
    return undefined;
  }
  return sealNotificationEnvelope(device.deviceId, conversationId, preview, exchange, randomBytes(NONCE_LENGTH));
}

/** Null when the push brings no preview. Throws when it doesn't open. */
export function decryptNotificationPreviewWithKey(secretKey: Uint8Array, push: unknown): string | null {
  const { text } = read(push);
  const conversationId = text('conversationId');
  const ephemeral = text('encryptedPreviewEphemeralKey');
  const nonce = text('encryptedPreviewNonce');
  const ciphertext = text('encryptedPreviewCiphertext');
  if (!conversationId || !ephemeral || !nonce || !ciphertext) return null;
  const theirs = bytesOf(ephemeral, KEY_LENGTH, 'Preview public key');
  const key = deriveKey.notification(sharedSecret(secretKey, theirs), conversationId);
  return textOf(openPreview(key, fromBase64(nonce), conversationId, fromBase64(ciphertext)));
}

/** Also works while nobody has opened the app: it needs no prepared device, only the user's notification key. */
export async function decryptNotificationPreviewForActiveUser(push: unknown): Promise<string | null> {
  const userId = await notificationUser();
  const key = userId && (await loadSecureRandomKey(NOTIFICATION_KEY, userId));
  return key ? decryptNotificationPreviewWithKey(fromBase64(key), push) : null;
}

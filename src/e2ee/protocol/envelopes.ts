// What is sealed to somebody's public key. Whoever seals draws the ephemeral key and the nonce.
import { toBase64 } from './bytes';
import { MESSAGE_RECOVERY_ENVELOPE_SCHEME } from './labels';
import { contexts, deriveKey, publicKeyOf, seal, sealPreview, sharedSecret, type MessageName } from './sealing';
import type { NotificationEnvelope, RecoveryEnvelope } from './shapes';

/** An ephemeral key's public half, and the secret that it shares with the reader's key. */
export interface Exchange {
  ephemeralPublicKey: string;
  shared: Uint8Array;
}

/** Throws for a public key with which anybody would know the secret. */
export const exchangeWith = (publicKey: Uint8Array, ephemeral: Uint8Array): Exchange => ({
  ephemeralPublicKey: toBase64(publicKeyOf(ephemeral)),
  shared: sharedSecret(ephemeral, publicKey),
});

/** A message's content key for a reader's recovery vault. */
export function sealRecoveryEnvelope(
  message: MessageName,
  contentKey: Uint8Array,
  { userId, epoch }: { userId: number; epoch: number },
  { ephemeralPublicKey, shared }: Exchange,
  nonce: Uint8Array,
): RecoveryEnvelope {
  const context = contexts.recoveryEnvelope(message, userId, epoch);
  const key = deriveKey.recoveryEnvelope(shared, context);
  const ciphertext = toBase64(seal(key, nonce, context, contentKey));
  key.fill(0);
  return {
    userId,
    vaultEpoch: epoch,
    scheme: MESSAGE_RECOVERY_ENVELOPE_SCHEME,
    ephemeralPublicKey,
    nonce: toBase64(nonce),
    ciphertext,
  };
}

/** What a push shows, for one device. The nonce has 12 bytes. */
export const sealNotificationEnvelope = (
  deviceId: string,
  conversationId: string,
  preview: string,
  { ephemeralPublicKey, shared }: Exchange,
  nonce: Uint8Array,
): NotificationEnvelope => ({
  deviceId,
  ephemeralPublicKey,
  nonce: toBase64(nonce),
  ciphertext: toBase64(sealPreview(deriveKey.notification(shared, conversationId), nonce, conversationId, preview)),
});

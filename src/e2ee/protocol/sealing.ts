// How things are sealed: the cipher, the context that ties each to its place, and the keys that two sides agree on.
import { chacha20poly1305, xchacha20poly1305 } from '@noble/ciphers/chacha.js';
import { x25519 } from '@noble/curves/ed25519.js';
import { hkdf } from '@noble/hashes/hkdf.js';
import { sha256 } from '@noble/hashes/sha2.js';

import { utf8 } from './bytes';
import { labels, MESSAGE_RECOVERY_ENVELOPE_SCHEME, STRONG_PASSPHRASE_KIND } from './labels';

export const KEY_LENGTH = 32;
export const NONCE_LENGTH = 24;

/** XChaCha20-Poly1305; the result ends with the 16-byte tag. What is sealed opens only with the same key and context. */
export const seal = (key: Uint8Array, nonce: Uint8Array, context: string, plaintext: Uint8Array): Uint8Array =>
  xchacha20poly1305(key, nonce, utf8(context)).encrypt(plaintext);

/** Throws when anything differs from what was sealed. */
export const open = (key: Uint8Array, nonce: Uint8Array, context: string, ciphertext: Uint8Array): Uint8Array =>
  xchacha20poly1305(key, nonce, utf8(context)).decrypt(ciphertext);

/** Names a message before the server has given it an id. */
export interface MessageName {
  conversationId: string;
  clientMessageId: string;
}

const RECOVERY_PASSWORD_PROFILE = '32768:3:1:32';

export const contexts = {
  content: (message: MessageName) => [labels.content, message.conversationId, message.clientMessageId].join(':'),
  attachment: (message: MessageName, blobId: string) =>
    [labels.attachment, message.conversationId, message.clientMessageId, blobId].join(':'),
  /** The content key in the sender's own envelope. */
  ownDevice: (message: MessageName, deviceId: string) =>
    [message.conversationId, message.clientMessageId, deviceId].join(':'),
  recoveryEnvelope: (message: MessageName, userId: number, vaultEpoch: number) =>
    [labels.recoveryEnvelope, message.conversationId, message.clientMessageId, userId, vaultEpoch].join(':'),

  vaultBundle: (userId: number, recoveryPublicKey: string) => [labels.vaultBundle, userId, recoveryPublicKey].join(':'),
  /** `salt` in standard base64. */
  vaultCredential: (userId: number, recoveryPublicKey: string, kind: string, salt: string) => {
    const profile = kind === STRONG_PASSPHRASE_KIND ? RECOVERY_PASSWORD_PROFILE : '32';
    return [labels.vaultCredential, userId, recoveryPublicKey, kind, salt, profile].join(':');
  },
  deviceLinkPackage: (record: { id: string; requestDigest: string; vaultId: string; vaultEpoch: number }) =>
    [labels.deviceLinkPackage, record.id, record.requestDigest, record.vaultId, record.vaultEpoch].join(':'),

  localRecord: (id: string) => `${labels.localRecord}:${id}`,
  localBytes: (id: string) => `${labels.localBytes}:${id}`,
  contentKeyCache: (serverMessageId: string) => `${labels.contentKeyCache}:${serverMessageId}`,
  recoveryLocal: (userId: number, installationId: string, purpose: 'unlocked' | 'pin') =>
    [labels.recoveryLocal, userId, installationId, purpose].join(':'),
};

export const publicKeyOf = (secretKey: Uint8Array): Uint8Array => x25519.getPublicKey(secretKey);

/** What both sides of an exchange know. Throws for a public key with which anybody would know it. */
export function sharedSecret(
  secretKey: Uint8Array,
  publicKey: Uint8Array,
  refusal = 'Invalid X25519 public key.',
): Uint8Array {
  try {
    return x25519.getSharedSecret(secretKey, publicKey);
  } catch {
    throw new Error(refusal);
  }
}

const derive = (secret: Uint8Array, salt: Uint8Array, purpose: string) =>
  hkdf(sha256, secret, salt, utf8(purpose), KEY_LENGTH);

export const deriveKey = {
  notification: (shared: Uint8Array, conversationId: string) =>
    derive(shared, utf8(conversationId), labels.notification),
  recoveryEnvelope: (shared: Uint8Array, context: string) =>
    derive(shared, utf8(context), MESSAGE_RECOVERY_ENVELOPE_SCHEME),
  /** `code`: its 48 upper-case digits without dashes. */
  recoveryCode: (code: string, salt: Uint8Array) => derive(utf8(code), salt, labels.recoveryCode),
  deviceLinkPackage: (shared: Uint8Array, requestDigest: string) =>
    derive(shared, utf8(requestDigest), labels.deviceLinkPackage),
};

/** Previews travel inside a push and have the shorter nonce of ChaCha20-Poly1305: 12 bytes. */
export const sealPreview = (key: Uint8Array, nonce: Uint8Array, conversationId: string, preview: string): Uint8Array =>
  chacha20poly1305(key, nonce, utf8(conversationId)).encrypt(utf8(preview));

export const openPreview = (
  key: Uint8Array,
  nonce: Uint8Array,
  conversationId: string,
  sealed: Uint8Array,
): Uint8Array => chacha20poly1305(key, nonce, utf8(conversationId)).decrypt(sealed);

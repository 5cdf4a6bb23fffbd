// The vault key is kept twice, wrapped under the recovery password and under the recovery code: either one opens it.
import { deriveRecoveryPassphraseKey } from '@/native/olm';
import { randomBytes } from '@/native/random';

import { fromBase64, toBase64, utf8 } from '../../protocol/bytes';
import { RECOVERY_CODE_KIND, STRONG_PASSPHRASE_KIND } from '../../protocol/labels';
import { contexts, deriveKey, KEY_LENGTH, NONCE_LENGTH, open, seal } from '../../protocol/sealing';
import type { RecoveryCredential } from '../../protocol/vaultTexts';
import { normalizeRecoveryPassphrase, validateRecoveryPassphrase } from '../password/rules';
import type { RecoverySecretKind } from '../types';
import { validateRecoveryCode } from './recoveryCode';

/** Argon2id 1.3, as the engine derives it. */
export const MESSAGE_RECOVERY_ARGON2ID_PROFILE = {
  memoryKiB: 32768,
  iterations: 3,
  parallelism: 1,
  length: KEY_LENGTH,
  saltBytes: 16,
  maxPasswordBytes: 1024,
} as const;

const { memoryKiB, iterations, parallelism, length, saltBytes, maxPasswordBytes } = MESSAGE_RECOVERY_ARGON2ID_PROFILE;

/**
 * These values are written into each new credential and compared when one is opened. Changing a
 * number here makes credentials stored with the old one unusable.
 */
const derivations: Record<RecoverySecretKind, { kdfAlgorithm: string; kdfParams: Record<string, number> }> = {
  [STRONG_PASSPHRASE_KIND]: {
    kdfAlgorithm: 'argon2id_v1',
    kdfParams: { memoryKiB, iterations, parallelism, length },
  },
  [RECOVERY_CODE_KIND]: { kdfAlgorithm: 'hkdf_sha256_v1', kdfParams: { length: KEY_LENGTH } },
};

/** The device could not derive a key at all, which says nothing about the password. */
export class KeyDerivationFailure extends Error {}

/** Takes a second or more; the screens go on meanwhile. */
export async function deriveMessageRecoveryPassphraseKey(password: unknown, salt: Uint8Array): Promise<Uint8Array> {
  // NFKC gives the same bytes for different ways of typing a text: the single character "ﬁ"
  // becomes "fi". Anything but a string becomes an empty array, which the length check refuses.
  const bytes = typeof password === 'string' ? utf8(password.normalize('NFKC')) : new Uint8Array();
  // The `finally` block wipes this copy. Wiping the caller's salt instead would leave
  // `wrapRecoveryVaultKey` storing zeros, as it encodes the salt only after deriving.
  const ownSalt = salt.slice();
  try {
    if (bytes.length < 1 || bytes.length > maxPasswordBytes) throw new Error('Recovery password is invalid.');
    if (ownSalt.length !== saltBytes) throw new Error('Recovery password salt is invalid.');
    // Only a failure of the engine gets this class. The two errors above stay plain, so unlocking
    // reports them like a wrong password.
    const key = await deriveRecoveryPassphraseKey(bytes, ownSalt).catch((error: unknown) => {
      throw new KeyDerivationFailure(error instanceof Error ? error.message : String(error));
    });
    if (key?.length === KEY_LENGTH) return key;
    // Output of the wrong length may still hold key material, so it is wiped before the error.
    key?.fill?.(0);
    throw new KeyDerivationFailure('Android recovery password KDF returned invalid output.');
  } finally {
    bytes.fill(0);
    ownSalt.fill(0);
  }
}

/**
 * A code is 48 random hexadecimal digits, 48 × 4 = 192 bits, so the fast derivation is enough for
 * it. A password can be guessed far more easily and gets the slow one.
 */
async function wrappingKey(kind: string, secret: string, salt: Uint8Array): Promise<Uint8Array> {
  return kind === STRONG_PASSPHRASE_KIND
    ? deriveMessageRecoveryPassphraseKey(normalizeRecoveryPassphrase(secret), salt)
    : deriveKey.recoveryCode(validateRecoveryCode(secret), salt);
}

interface Lock {
  userId: number;
  recoveryPublicKey: string;
  /** As typed. */
  secret: string;
}

export async function wrapRecoveryVaultKey({
  userId,
  recoveryPublicKey,
  kind,
  secret,
  vaultKey,
}: Lock & { kind: RecoverySecretKind; vaultKey: Uint8Array }): Promise<RecoveryCredential> {
  // The strength rules apply where a password is set. Unwrapping only normalises what was typed.
  if (kind === STRONG_PASSPHRASE_KIND) validateRecoveryPassphrase(secret);
  const salt = randomBytes(saltBytes);
  const key = await wrappingKey(kind, secret, salt);
  const kdfSalt = toBase64(salt);
  const nonce = randomBytes(NONCE_LENGTH);
  // The kind and the salt are part of the context too, so a wrapped key moved into the other
  // credential, or stored with another salt, doesn't open.
  const wrapped = seal(key, nonce, contexts.vaultCredential(userId, recoveryPublicKey, kind, kdfSalt), vaultKey);
  key.fill(0);
  return { kind, ...derivations[kind], kdfSalt, wrappedVaultKey: toBase64(wrapped), wrapNonce: toBase64(nonce) };
}

function assertKnownDerivation({ kind, kdfAlgorithm, kdfParams }: RecoveryCredential): void {
  const known = derivations[kind as RecoverySecretKind];
  // Every expected parameter must be there with its value. `Number` lets "32" pass for 32, a
  // missing one becomes NaN and fails, and extra names are ignored.
  const isKnown =
    known?.kdfAlgorithm === kdfAlgorithm &&
    Object.entries(known.kdfParams).every(([name, value]) => Number(kdfParams?.[name]) === value);
  if (isKnown) return;
  const secret = kind === STRONG_PASSPHRASE_KIND ? 'password' : 'code';
  throw new Error(`Unsupported recovery-${secret} key derivation profile.`);
}

/** Rejects for a wrong secret, and for a credential of another user or vault. */
export async function unwrapRecoveryVaultKey({
  userId,
  recoveryPublicKey,
  credential,
  secret,
}: Lock & { credential: RecoveryCredential }): Promise<Uint8Array> {
  const salt = fromBase64(credential.kdfSalt);
  // The derivation uses the constants above and never the stored numbers, so a credential that
  // names others has to be refused before any slow work starts.
  assertKnownDerivation(credential);
  const key = await wrappingKey(credential.kind, secret, salt);
  try {
    // The salt is encoded again from its bytes, to give the same text that was bound in when the
    // key was wrapped.
    const context = contexts.vaultCredential(userId, recoveryPublicKey, credential.kind, toBase64(salt));
    return open(key, fromBase64(credential.wrapNonce), context, fromBase64(credential.wrappedVaultKey));
  } finally {
    key.fill(0);
  }
}

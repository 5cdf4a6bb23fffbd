// The private half of a vault. It travels to the server encrypted under the vault key.
import { ed25519 } from '@noble/curves/ed25519.js';

import { randomBytes } from '@/native/random';

import { bytesOf, fromBase64, textOf, toBase64, utf8 } from '../../protocol/bytes';
import { contexts, KEY_LENGTH, NONCE_LENGTH, open, publicKeyOf, seal } from '../../protocol/sealing';
import type { RecoveryVaultBundle } from '../../protocol/shapes';
import { signText } from '../../protocol/signatures';
import type { RecoveryVaultPayload } from '../../protocol/vaultTexts';

/**
 * Limits the keyring when a bundle is opened: 32 keys pass and 33 are refused.
 */
const MOST_KEYS = 32;

/**
 * The seed must decode to exactly `KEY_LENGTH` bytes. A missing or short one throws under this
 * label, before any curve arithmetic.
 */
const approvalSeedOf = (seed: string) => bytesOf(seed, KEY_LENGTH, 'Recovery approval private key');
const approvalKeyOf = (seed: string) => toBase64(ed25519.getPublicKey(approvalSeedOf(seed)));

/**
 * The user and the public key go into the sealing context, so opening takes the same two values as
 * well as the vault key.
 */
export function encryptRecoveryVaultBundle(
  userId: number,
  recoveryPublicKey: string,
  vaultKey: Uint8Array,
  bundle: RecoveryVaultBundle,
): { nonce: string; ciphertext: string } {
  // The same vault key seals again when an approval key is added, so each sealing needs a nonce of
  // its own; repeating one under the same key would break the encryption.
  const nonce = randomBytes(NONCE_LENGTH);
  const context = contexts.vaultBundle(userId, recoveryPublicKey);
  const ciphertext = seal(vaultKey, nonce, context, utf8(JSON.stringify(bundle)));
  return { nonce: toBase64(nonce), ciphertext: toBase64(ciphertext) };
}

/**
 * The bundle comes from `JSON.parse`, so its type is only a claim until this has run. The size is
 * tested before the loop, which keeps the work bounded.
 */
function assertKeyPairs({ version, keys }: RecoveryVaultBundle): void {
  if (version !== 1 || !Array.isArray(keys) || keys.length < 1 || keys.length > MOST_KEYS) {
    throw new Error('Encrypted message recovery data is invalid.');
  }
  const seen = new Set<string>();
  for (const { publicKey, privateKey } of keys) {
    const secret = bytesOf(privateKey, KEY_LENGTH, 'Recovery private key');
    // Keys are compared in the form encoded again from their bytes, so the duplicate check doesn't
    // depend on how the bundle spelled them.
    const name = toBase64(bytesOf(publicKey, KEY_LENGTH, 'Recovery public key'));
    if (seen.has(name)) throw new Error('Encrypted message recovery keyring contains duplicates.');
    seen.add(name);
    // The public half is derived from the private one. A pair with one foreign half would
    // otherwise surface only when a message failed to open.
    if (toBase64(publicKeyOf(secret)) !== name) throw new Error('Encrypted message recovery keypair is invalid.');
  }
}

/**
 * Just the fields that opening needs, so a stored record and a payload not yet sent both fit.
 */
type Published = Pick<
  RecoveryVaultPayload,
  'approvalSigningKey' | 'encryptedPrivateKey' | 'privateKeyNonce' | 'recoveryPublicKey'
>;

/** Throws unless the bundle holds the very keys that the vault shows to everybody. */
export function decryptRecoveryVaultBundle(
  userId: number,
  vault: Published,
  vaultKey: Uint8Array,
): RecoveryVaultBundle {
  if (vaultKey.length !== KEY_LENGTH) throw new Error('Encrypted message recovery vault key is invalid.');
  const { approvalSigningKey, recoveryPublicKey } = vault;
  bytesOf(recoveryPublicKey, KEY_LENGTH, 'Recovery public key');
  const context = contexts.vaultBundle(userId, recoveryPublicKey);
  const opened = open(vaultKey, fromBase64(vault.privateKeyNonce), context, fromBase64(vault.encryptedPrivateKey));
  const bundle = JSON.parse(textOf(opened)) as RecoveryVaultBundle;

  assertKeyPairs(bundle);
  // Sound pairs are not enough: one of them must be the key that the vault shows now. Its place in
  // the list doesn't matter, since former keys stand there too.
  if (!bundle.keys.some(({ publicKey }) => publicKey === recoveryPublicKey)) {
    throw new Error('Encrypted message recovery key does not match its public identity.');
  }
  // If the vault shows an approval key, a bundle without a seed fails in the length check of the
  // seed. If it shows none, the seed is not looked at.
  if (approvalSigningKey && approvalKeyOf(bundle.approvalSigningSeed ?? '') !== approvalSigningKey) {
    throw new Error('Encrypted message recovery approval key does not match its public identity.');
  }
  return bundle;
}

/** For vaults that were made before approval keys existed; others stay as they are. */
export function addMessageRecoveryApprovalKey(bundle: RecoveryVaultBundle): {
  bundle: RecoveryVaultBundle;
  approvalSigningKey: string;
} {
  // A seed that is there already is kept, so a second call gives the same public key. The bundle
  // passed in is copied, not changed, and callers can go on using it as the former state.
  const approvalSigningSeed = bundle.approvalSigningSeed || toBase64(randomBytes(KEY_LENGTH));
  return { bundle: { ...bundle, approvalSigningSeed }, approvalSigningKey: approvalKeyOf(approvalSigningSeed) };
}

/** The vault's own signature: for new devices, and for whatever changes the vault. */
export function signMessageRecoveryDeviceApproval(bundle: RecoveryVaultBundle, text: string): string {
  if (!bundle.approvalSigningSeed) {
    throw new Error('This recovery vault cannot approve a new device. Reset recovery from a trusted device first.');
  }
  return signText(approvalSeedOf(bundle.approvalSigningSeed), text);
}

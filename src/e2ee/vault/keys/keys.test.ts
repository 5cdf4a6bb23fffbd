/** @jest-environment node */
import { fromBase64, toBase64 } from '../../protocol/bytes';
import { RECOVERY_CODE_KIND, STRONG_PASSPHRASE_KIND } from '../../protocol/labels';
import { publicKeyOf } from '../../protocol/sealing';
import type { RecoveryVaultBundle } from '../../protocol/shapes';
import { decryptRecoveryVaultBundle, encryptRecoveryVaultBundle } from './bundle';
import { unwrapRecoveryVaultKey } from './credentials';
import { generateRecoveryCode, validateRecoveryCode } from './recoveryCode';
// A vault as it has been stored. It must open for ever, so it is never made anew.
import stored from './storedVault.json';
import { unlockMessageRecoveryVault } from './vault';

/**
 * The record and the secrets in the stored file belong together: opening the one must give exactly
 * the other.
 */
const { userId, password, recoveryCode, record } = stored;
const unlocked = stored.unlocked as { vaultKey: string; bundle: RecoveryVaultBundle };
const vaultKey = fromBase64(unlocked.vaultKey);

// The third case types the code in lower case, with a space in front and spaces for dashes, and
// must still come down to the same 48 digits. The long timeout leaves room for the password
// derivation.
it.each([
  [STRONG_PASSPHRASE_KIND, password],
  [RECOVERY_CODE_KIND, recoveryCode],
  [RECOVERY_CODE_KIND, ` ${recoveryCode.toLowerCase().replace(/-/g, ' ')}`],
] as const)(
  'opens a stored vault: %s',
  async (kind, secret) => {
    expect(await unlockMessageRecoveryVault({ userId, record, kind, secret })).toEqual(unlocked);
  },
  60_000,
);

it('says the same about a wrong code, an incomplete one and another user', async () => {
  const kind = RECOVERY_CODE_KIND;
  // These fail at different steps: a well-formed code gives the wrong key, 47 digits don't pass
  // validation, and the right code meets another user's context. The caller sees one message for
  // all three.
  for (const attempt of [
    { userId, secret: generateRecoveryCode() },
    { userId, secret: recoveryCode.slice(1) },
    { userId: userId + 1, secret: recoveryCode },
  ]) {
    await expect(unlockMessageRecoveryVault({ record, kind, ...attempt })).rejects.toThrow(
      'Recovery code is incorrect.',
    );
  }
  // A missing credential is noticed before the secret is tried, so it has a message of its own.
  const withoutCode = { ...record, credentials: [] };
  await expect(unlockMessageRecoveryVault({ userId, record: withoutCode, kind, secret: recoveryCode })).rejects.toThrow(
    'That recovery method is not configured.',
  );
});

it('derives keys in no other way than agreed on', async () => {
  // Relies on the order in the stored file, the password first and the code second.
  const [passwordCredential, codeCredential] = record.credentials;
  const { recoveryPublicKey } = record;
  // The changed parameters are laid over the stored ones. The recovery code serves as the secret
  // even for the password credential, because that one is refused before its secret is read.
  const unwrap = (credential: typeof passwordCredential, kdfParams: object) =>
    unwrapRecoveryVaultKey({
      userId,
      recoveryPublicKey,
      credential: { ...credential!, kdfParams: { ...credential!.kdfParams, ...kdfParams } },
      secret: recoveryCode,
    });
  // A length that arrives as text still counts as the number 32.
  expect(await unwrap(codeCredential, { length: '32' })).toEqual(vaultKey);
  await expect(unwrap(codeCredential, { length: 16 })).rejects.toThrow('Unsupported recovery-code key derivation');
  // 65536 is twice the agreed 32768. The refusal comes before the derivation, so this costs no
  // time.
  await expect(unwrap(passwordCredential, { memoryKiB: 65536 })).rejects.toThrow('Unsupported recovery-password key');
});

it('reads a code however it was written down', () => {
  // Twelve groups of four make 48 digits; the first eleven are followed by a dash.
  expect(generateRecoveryCode()).toMatch(/^([0-9A-F]{4}-){11}[0-9A-F]{4}$/);
  // Quotes, the space and the dashes all drop out and the letters become capitals, so the result
  // is the bare digits.
  expect(validateRecoveryCode(`"${recoveryCode.toLowerCase()}" `)).toBe(recoveryCode.replace(/-/g, ''));
  // An O in place of a zero is no digit.
  expect(() => validateRecoveryCode(`O${recoveryCode.slice(1)}`)).toThrow('exactly 48 hexadecimal characters');
});

describe('what a vault holds', () => {
  const { bundle } = unlocked;
  const [key] = bundle.keys;
  const { recoveryPublicKey } = record;

  // Seals a changed bundle under the true vault key, so decryption succeeds and only the checks on
  // the contents can refuse it. `about` changes what the vault shows outside. The result is a
  // function, as `toThrow` has to make the call itself.
  const openAs = (changed: object, about: object = {}) => {
    const sealed = encryptRecoveryVaultBundle(userId, recoveryPublicKey, vaultKey, { ...bundle, ...changed });
    const vault = { ...record, encryptedPrivateKey: sealed.ciphertext, privateKeyNonce: sealed.nonce, ...about };
    return () => decryptRecoveryVaultBundle(userId, vault, vaultKey);
  };
  // It has the right length, so it passes the length checks and fails only where keys are matched.
  const otherKey = toBase64(new Uint8Array(32).fill(9));

  // The 33 keys are one too many and also all the same; the size is tested first, so that is the
  // message expected. An undefined seed is dropped by `JSON.stringify` and is truly absent from
  // the sealed bundle.
  it.each([
    ['no keys', { keys: [] }, 'recovery data is invalid'],
    ['too many keys', { keys: Array(33).fill(key) }, 'recovery data is invalid'],
    ['another version', { version: 2 }, 'recovery data is invalid'],
    ['a key twice', { keys: [key, key] }, 'keyring contains duplicates'],
    ['halves that are no pair', { keys: [{ ...key, privateKey: otherKey }] }, 'keypair is invalid'],
    ['no approval key', { approvalSigningSeed: undefined }, 'Recovery approval private key is invalid.'],
    ['another approval key', { approvalSigningSeed: otherKey }, 'approval key does not match'],
  ])('is refused with %s', (_name, changed, message) => {
    expect(openAs(changed)).toThrow(message);
  });

  it('needs no approval key where the vault shows none', () => {
    // With no approval key shown, the missing seed is not asked for and the keys come back whole.
    expect(openAs({ approvalSigningSeed: undefined }, { approvalSigningKey: '' })().keys).toEqual(bundle.keys);
  });

  it('must have the key that everybody seals to', () => {
    const secret = new Uint8Array(32).fill(4);
    // The two halves do fit each other, so the pair check passes. What is missing is the vault's
    // current public key.
    const other = { publicKey: toBase64(publicKeyOf(secret)), privateKey: toBase64(secret), createdAt: '' };
    expect(openAs({ keys: [other] })).toThrow('key does not match its public identity');
  });
});

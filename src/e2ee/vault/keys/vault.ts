/*
 * Makes a recovery vault and opens one again. A new vault gets a key pair and an approval seed,
 * sealed as a bundle under a random vault key, which is then wrapped once for the password and
 * once for a generated code. Opening goes the other way: the credential of the chosen kind yields
 * the vault key, and that opens the bundle, which is checked against the public record. Nothing is
 * sent or stored here; callers get the request and the plain secrets side by side.
 */
import { randomBytes } from '@/native/random';

import { toBase64 } from '../../protocol/bytes';
import { MESSAGE_RECOVERY_SUITE, RECOVERY_CODE_KIND, STRONG_PASSPHRASE_KIND } from '../../protocol/labels';
import { KEY_LENGTH, publicKeyOf } from '../../protocol/sealing';
import type { RecoveryVaultBundle } from '../../protocol/shapes';
import type { RecoveryVaultPayload } from '../../protocol/vaultTexts';
import type { RecoverySecretKind } from '../types';
import { addMessageRecoveryApprovalKey, decryptRecoveryVaultBundle, encryptRecoveryVaultBundle } from './bundle';
import { KeyDerivationFailure, unwrapRecoveryVaultKey, wrapRecoveryVaultKey } from './credentials';
import { generateRecoveryCode } from './recoveryCode';

/** An open vault. */
export interface VaultSecrets {
  /** Base64 of 32 bytes. */
  vaultKey: string;
  bundle: RecoveryVaultBundle;
}

/**
 * Only `request` is free of plain secrets. The recovery code is in no other field, so it has to be
 * shown to the user from here.
 */
export interface NewRecoveryVault {
  recoveryCode: string;
  unlocked: VaultSecrets;
  request: RecoveryVaultPayload;
}

/** `formerKeys` open what was sealed to the vaults before. */
export async function createMessageRecoveryVault(
  userId: number,
  password: string,
  formerKeys: RecoveryVaultBundle['keys'] = [],
): Promise<NewRecoveryVault> {
  const secret = randomBytes(KEY_LENGTH);
  const recoveryPublicKey = toBase64(publicKeyOf(secret));
  const ownKey = { publicKey: recoveryPublicKey, privateKey: toBase64(secret), createdAt: new Date().toISOString() };
  // The public key and the Base64 text must both be made before this, since it wipes the bytes
  // they are read from.
  secret.fill(0);
  // The vault's own key comes first. Opening accepts 32 keys at most and no duplicates, so there
  // is room for 31 former keys, none of them given twice.
  const { bundle, approvalSigningKey } = addMessageRecoveryApprovalKey({ version: 1, keys: [ownKey, ...formerKeys] });

  const vaultKey = randomBytes(KEY_LENGTH);
  const recoveryCode = generateRecoveryCode();
  const { nonce, ciphertext } = encryptRecoveryVaultBundle(userId, recoveryPublicKey, vaultKey, bundle);
  const wrap = (kind: RecoverySecretKind, openedBy: string) =>
    wrapRecoveryVaultKey({ userId, recoveryPublicKey, kind, secret: openedBy, vaultKey });
  // Both credentials wrap the same vault key. If either wrapping rejects, for instance because of
  // the password rules, no vault is returned at all.
  const credentials = await Promise.all([
    wrap(STRONG_PASSPHRASE_KIND, password),
    wrap(RECOVERY_CODE_KIND, recoveryCode),
  ]);
  return {
    recoveryCode,
    unlocked: { vaultKey: toBase64(vaultKey), bundle },
    request: {
      suite: MESSAGE_RECOVERY_SUITE,
      approvalSigningKey,
      recoveryPublicKey,
      encryptedPrivateKey: ciphertext,
      privateKeyNonce: nonce,
      credentials,
    },
  };
}

interface Attempt {
  userId: number;
  record: RecoveryVaultPayload;
  kind: RecoverySecretKind;
  /** As typed. */
  secret: string;
}

/** Says the same about a wrong secret and about a damaged vault. */
export async function unlockMessageRecoveryVault({ userId, record, kind, secret }: Attempt): Promise<VaultSecrets> {
  // The kind decides which credential is tried; a secret is never tested against the other one.
  const credential = record.credentials.find((one) => one.kind === kind);
  if (!credential) throw new Error('That recovery method is not configured.');
  const { recoveryPublicKey } = record;
  try {
    const vaultKey = await unwrapRecoveryVaultKey({ userId, recoveryPublicKey, credential, secret });
    return { vaultKey: toBase64(vaultKey), bundle: decryptRecoveryVaultBundle(userId, record, vaultKey) };
  } catch (error) {
    // This must come before the general message, or a failing engine would make a correct password
    // look wrong.
    if (error instanceof KeyDerivationFailure) throw error;
    throw new Error(`Recovery ${kind === RECOVERY_CODE_KIND ? 'code' : 'password'} is incorrect.`);
  }
}

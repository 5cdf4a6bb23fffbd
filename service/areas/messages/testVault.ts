/*
 * Builds recovery vaults for tests, and the signed requests that set them up, change them or
 * replace them. The device signs the authorization text for a payload, and where there is a vault
 * already, that vault signs the same text. What `setUpTestVault` returns has the shape that
 * `signedVaultRequest` takes as `current`, so one step feeds the next.
 */
import { randomBytes } from 'node:crypto';

import { ed25519 } from '@noble/curves/ed25519.js';

import {
  MESSAGE_RECOVERY_SUITE,
  messageRecoveryAuthorization,
  RECOVERY_CODE_KIND,
  signText,
  STRONG_PASSPHRASE_KIND,
  toBase64,
  type RecoveryAction,
  type RecoveryVaultPayload,
} from '../../../src/e2ee/protocol';
import { newKey, type TestDevice } from './testDevice';

const bytes = (length: number) => toBase64(randomBytes(length));

/**
 * The sizes have to pass the readers in vaultFields.ts: 16 bytes of salt, and 48 of wrapped key,
 * which are 32 for the key and 16 for the tag.
 */
const newCredential = (kind: string, kdfAlgorithm: string, kdfParams: Record<string, number>) => {
  return { kind, kdfAlgorithm, kdfParams, kdfSalt: bytes(16), wrappedVaultKey: bytes(48), wrapNonce: bytes(24) };
};

/** A vault's public side, with nothing real in it, and the key that signs for it. */
export function newTestVault() {
  const seed = randomBytes(32);
  const payload: RecoveryVaultPayload = {
    suite: MESSAGE_RECOVERY_SUITE,
    approvalSigningKey: toBase64(ed25519.getPublicKey(seed)),
    recoveryPublicKey: newKey(),
    encryptedPrivateKey: bytes(200),
    privateKeyNonce: bytes(24),
    credentials: [
      newCredential(STRONG_PASSPHRASE_KIND, 'argon2id_v1', {
        memoryKiB: 32768,
        iterations: 3,
        parallelism: 1,
        length: 32,
      }),
      newCredential(RECOVERY_CODE_KIND, 'hkdf_sha256_v1', { length: 32 }),
    ],
  };
  return { payload, sign: (text: string) => signText(seed, text) };
}

export type TestVault = ReturnType<typeof newTestVault>;

/** What a device sends to create, change or replace a recovery vault. */
export function signedVaultRequest(
  device: TestDevice,
  action: RecoveryAction,
  payload: RecoveryVaultPayload,
  current?: { vault: TestVault; id: string; revision: number },
  retirement?: { targetDeviceId: string; operationId: string },
) {
  const authorization = messageRecoveryAuthorization({
    action,
    userId: device.userId,
    currentVaultId: current?.id,
    currentRevision: current?.revision,
    payload,
    ...retirement,
  });
  // A setup has no `current` and so sends neither a revision nor a vault signature. The revision
  // sent is the one before the change: to change revision 1 it says 1, and the vault then has 2.
  return {
    ...payload,
    ...retirement,
    creatorDeviceId: device.deviceId,
    creatorSignature: device.sign(authorization),
    ...(current && { revision: current.revision, vaultTransitionSignature: current.vault.sign(authorization) }),
  };
}

/** Sets up a recovery vault for the device's person. */
export async function setUpTestVault(device: TestDevice) {
  // Call it once for each person: where a vault exists already, the service answers with that one,
  // and its id would not belong to the keys made here.
  const vault = newTestVault();
  const { body } = await device.ask(
    'POST /api/messages/e2ee/recovery/',
    signedVaultRequest(device, 'setup', vault.payload),
  );
  return { vault, id: body.vault.id as string, revision: body.vault.revision as number };
}

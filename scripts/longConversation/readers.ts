/*
 * Makes a person whose messages can be opened with a recovery password alone. A device is
 * registered, signs the request that stores the recovery vault, and is then retired. What remains
 * is what the filling code needs: the device's public names as sender, the vault's epoch and a key
 * exchange with the recovery key.
 */
import { randomBytes } from 'node:crypto';

import { ed25519 } from '@noble/curves/ed25519.js';

import {
  contexts,
  exchangeWith,
  fromBase64,
  KEY_LENGTH,
  MESSAGE_RECOVERY_SUITE,
  NONCE_LENGTH,
  publicKeyOf,
  seal,
  STRONG_PASSPHRASE_KIND,
  toBase64,
  utf8,
  type RecoveryVaultBundle,
  type RecoveryVaultPayload,
} from '../../src/e2ee/protocol';
import { argon2id } from '../../src/native/olm/argon2id';
import { testDevice } from '../../service/areas/messages/testDevice';
import { signedVaultRequest } from '../../service/areas/messages/testVault';
import type { TestService } from '../../service/testService';

/**
 * Three layers lead from the password to the messages: argon2id turns password and salt into a
 * key, that key opens the vault key, and the vault key opens the bundle with the private recovery
 * key.
 */
function newVault(userId: number, password: string): RecoveryVaultPayload {
  const [secret, approvalSeed, vaultKey] = [randomBytes(KEY_LENGTH), randomBytes(KEY_LENGTH), randomBytes(KEY_LENGTH)];
  const recoveryPublicKey = toBase64(publicKeyOf(secret));
  const bundle: RecoveryVaultBundle = {
    version: 1,
    approvalSigningSeed: toBase64(approvalSeed),
    keys: [{ publicKey: recoveryPublicKey, privateKey: toBase64(secret), createdAt: new Date().toISOString() }],
  };
  const [privateKeyNonce, wrapNonce, salt] = [randomBytes(NONCE_LENGTH), randomBytes(NONCE_LENGTH), randomBytes(16)];
  const kdfSalt = toBase64(salt);
  // Both contexts name the user and the recovery key; this one also takes the kind of credential
  // and the salt, so it must be built from the same values that are stored below.
  const wrapping = contexts.vaultCredential(userId, recoveryPublicKey, STRONG_PASSPHRASE_KIND, kdfSalt);
  const ofBundle = contexts.vaultBundle(userId, recoveryPublicKey);
  // The `kdfParams` only describe the derivation: argon2id isn't given them here, so changing them
  // alone doesn't change the wrapping key. 32768 KiB are 32 MiB.
  return {
    suite: MESSAGE_RECOVERY_SUITE,
    approvalSigningKey: toBase64(ed25519.getPublicKey(approvalSeed)),
    recoveryPublicKey,
    encryptedPrivateKey: toBase64(seal(vaultKey, privateKeyNonce, ofBundle, utf8(JSON.stringify(bundle)))),
    privateKeyNonce: toBase64(privateKeyNonce),
    credentials: [
      {
        kind: STRONG_PASSPHRASE_KIND,
        kdfAlgorithm: 'argon2id_v1',
        kdfParams: { memoryKiB: 32768, iterations: 3, parallelism: 1, length: 32 },
        kdfSalt,
        wrappedVaultKey: toBase64(seal(argon2id(utf8(password), salt), wrapNonce, wrapping, vaultKey)),
        wrapNonce: toBase64(wrapNonce),
      },
    ],
  };
}

/**
 * Somebody who has encrypted messages, and lost the device that wrote them: whatever browser they sign in with opens
 * everything with the recovery password.
 */
export async function newReader(service: TestService, username: string, password: string) {
  const ask = await service.askAs(username);
  const { id: userId } = (await ask('GET /api/me/')).body;
  const device = testDevice(ask, userId);
  // Registering comes before the vault, whose request this device signs, and retiring comes after
  // it.
  await device.register();
  const payload = newVault(userId, password);
  const { body } = await ask('POST /api/messages/e2ee/recovery/', signedVaultRequest(device, 'setup', payload));
  await device.retire();
  const { deviceId, identityKey, signingKey } = device.registration;
  // The epoch is the one that the service answered with, since the recovery envelopes are sealed
  // for it.
  return {
    userId,
    username,
    device: { senderDeviceId: deviceId, senderIdentityKey: identityKey, senderSigningKey: signingKey },
    vault: { userId, epoch: body.vault.epoch as number },
    // The same for all messages: a new one for each would take most of the time.
    exchange: exchangeWith(fromBase64(payload.recoveryPublicKey), randomBytes(KEY_LENGTH)),
  };
}

/**
 * Follows from what newReader returns, so a field added there is known to its users at once.
 */
export type Reader = Awaited<ReturnType<typeof newReader>>;

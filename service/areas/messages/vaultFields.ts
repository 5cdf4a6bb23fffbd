/*
 * Checks the bodies of recovery vault requests and turns them into typed values. Each exported
 * reader covers one part of a body, and a route runs those that its request needs over the same
 * body.
 */
import { isDeepStrictEqual } from 'node:util';

import {
  MESSAGE_RECOVERY_SUITE,
  RECOVERY_CODE_KIND,
  STRONG_PASSPHRASE_KIND,
  type RecoveryCredential,
} from '../../../src/e2ee/protocol';
import { listOf, number, oneOf, optional, record, uuid, type Reader } from '../../input';
import { Refusal } from '../../refusal';
import { base64, nonce, publicKey, signature } from './fields';

/** The only ways of making a key of a password or a code that devices know. */
const DERIVATIONS = {
  [STRONG_PASSPHRASE_KIND]: {
    kdfAlgorithm: 'argon2id_v1',
    kdfParams: { memoryKiB: 32768, iterations: 3, parallelism: 1, length: 32 },
  },
  [RECOVERY_CODE_KIND]: { kdfAlgorithm: 'hkdf_sha256_v1', kdfParams: { length: 32 } },
};

/**
 * What sealing adds to the plain bytes: a wrapped key of 32 bytes takes exactly 48, and an
 * encrypted private key can't be shorter than the tag alone.
 */
const TAG_BYTES = 16;

const readSecret = record({
  kind: oneOf(STRONG_PASSPHRASE_KIND, RECOVERY_CODE_KIND),
  kdfSalt: base64({ min: 16, max: 16 }),
  wrappedVaultKey: base64({ min: 32 + TAG_BYTES, max: 32 + TAG_BYTES }),
  wrapNonce: nonce,
});

/**
 * `readSecret` goes first, so that `kind` is sure to be a key of `DERIVATIONS`. The derivation is
 * taken from the raw value, and the strict comparison is its whole check: for a recovery code `{
 * length: 32 }` passes, while `{}` or one parameter more is refused.
 */
const credential: Reader<RecoveryCredential> = (value, name) => {
  const secret = readSecret(value, name);
  const { kdfAlgorithm, kdfParams } = value as RecoveryCredential;
  const derivation = { kdfAlgorithm, kdfParams };
  if (!isDeepStrictEqual(derivation, DERIVATIONS[secret.kind])) {
    throw new Refusal(400, 'No device could open the recovery vault with this credential.');
  }
  return { ...secret, ...derivation };
};

const credentials: Reader<RecoveryCredential[]> = (value, name) => {
  const given = listOf(credential, { min: 1, max: 2 })(value, name);
  // A single credential passes, because its kind is compared with undefined. Two passphrases
  // don't.
  if (given[0]?.kind === given[1]?.kind) throw new Refusal(400, `"${name}" must be of different kinds.`);
  return given;
};

export const readVaultPayload = record({
  suite: oneOf(MESSAGE_RECOVERY_SUITE),
  approvalSigningKey: publicKey,
  recoveryPublicKey: publicKey,
  encryptedPrivateKey: base64({ min: TAG_BYTES, max: 100_000 }),
  privateKeyNonce: nonce,
  credentials,
});

export const readCreation = record({ creatorDeviceId: uuid, creatorSignature: signature });

export const readChange = record({
  revision: number({ min: 1, max: Number.MAX_SAFE_INTEGER, whole: true }),
  vaultTransitionSignature: optional(signature, ''),
});

export const readRetirement = record({ targetDeviceId: uuid, operationId: uuid });

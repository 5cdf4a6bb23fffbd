/*
 * Builds the signed texts, fingerprints and sealed values of the protocol from fixed inputs and
 * compares them by name with those stored in `vectors.json`. The constants at the top feed one
 * another: the request's authorization goes into the link record, and the record into the later
 * link texts. All of `made` is computed while the file loads, so a builder that throws stops the
 * whole file and not just one test. The tests after the comparison cover what a single stored
 * value can't show, such as independence of order, tolerated spellings and refused input.
 */
import { ed25519 } from '@noble/curves/ed25519.js';

import * as protocol from '.';
import vectors from './vectors.json';

const { contexts, deriveKey, fromBase64, toBase64, utf8 } = protocol;

/** 32 bytes that are the same in every run. */
const key = (first: number, length = 32) => Uint8Array.from({ length }, (_, at) => (first + at) % 256);
/**
 * XChaCha20 takes a nonce of 24 bytes. Real sealing needs a fresh one each time; here it is fixed
 * so that the same ciphertext comes out in every run.
 */
const nonce = key(100, 24);

const message = { conversationId: '3b1f6c1e-conversation', clientMessageId: '9d0c-message' };
const device = { userId: 7, deviceId: 'device-a', installationId: 'installation-a' };
/**
 * Plain words will do, since the texts and fingerprints take these keys as strings and never
 * compute with them.
 */
const keys = { identityKey: 'identity', signingKey: 'signing', notificationPublicKey: 'notification' };
const vault = { vaultId: 'vault-a', vaultEpoch: 3 };
const codeCredential = {
  kind: protocol.RECOVERY_CODE_KIND,
  kdfAlgorithm: 'hkdf_sha256_v1',
  kdfSalt: 'c2FsdA==',
  kdfParams: { length: 32 },
  wrappedVaultKey: 'd3JhcHBlZA==',
  wrapNonce: 'bm9uY2U=',
};
/**
 * Shares the salt and wrapped key of the other credential, so the two differ in kind, algorithm
 * and parameters.
 */
const passwordCredential = {
  ...codeCredential,
  kind: protocol.STRONG_PASSPHRASE_KIND,
  kdfAlgorithm: 'argon2id_v1',
  kdfParams: { memoryKiB: 32768, iterations: 3, parallelism: 1, length: 32 },
};
const payload = {
  suite: protocol.MESSAGE_RECOVERY_SUITE,
  approvalSigningKey: 'approval',
  recoveryPublicKey: 'recovery',
  encryptedPrivateKey: 'bundle',
  privateKeyNonce: 'nonce',
  credentials: [passwordCredential, codeCredential],
};
/**
 * Names the vault and revision that a change replaces. The first setup has neither, which is why
 * `firstVault` doesn't use it.
 */
const change = { userId: 7, payload, currentVaultId: 'vault-a', currentRevision: 4 };

/**
 * Has to be a genuine authorization text: the approval, rejection and completion payloads read the
 * user id 7 back out of it.
 */
const request = protocol.messageDeviceLinkAuthorization(
  'request',
  protocol.messageDeviceLinkRequestPayload({
    ...device,
    ...keys,
    ...vault,
    requestId: 'request-a',
    ephemeralPublicKey: 'ephemeral',
    capabilitiesDigest: protocol.capabilitiesDigest(),
  }),
);
/**
 * The link texts copy these fields as they stand, so the digest needn't fit the ciphertext here.
 */
const linkPackage = {
  suite: protocol.MESSAGE_RECOVERY_SUITE,
  ephemeralPublicKey: 'package-ephemeral',
  nonce: 'package-nonce',
  ciphertext: 'package-ciphertext',
  digest: 'package-digest',
  completionPublicKey: 'completion',
};
const record = {
  ...vault,
  id: 'request-a',
  deviceId: device.deviceId,
  requestAuthorization: request,
  requestDigest: protocol.messageDeviceLinkDigest(request),
  decisionDigest: 'decision-digest',
  package: linkPackage,
};
/**
 * The secret between two fixed key pairs. X25519 gives the same one with the private and public
 * halves swapped.
 */
const shared = protocol.sharedSecret(key(1), protocol.publicKeyOf(key(40)));

/**
 * Plaintext and nonce are the same for each entry, so what sets the results apart is the context
 * and, where one is given, the key.
 */
const sealed = (context: string, under = key(1)) => toBase64(protocol.seal(under, nonce, context, utf8('plaintext')));

/** What has been stored, signed and shown with these texts must stay readable, so `vectors.json` is never made anew. */
const made: Record<string, string> = {
  deviceRetirement: protocol.deviceRetirementText(device),
  sessionReset: protocol.sessionResetText(device, 'operation-a'),
  deviceApproval: protocol.deviceApprovalText({ ...device, ...keys, ...vault }),
  firstVault: protocol.messageRecoveryAuthorization({ action: 'setup', userId: 7, payload }),
  changedVault: protocol.messageRecoveryAuthorization({ ...change, action: 'update' }),
  vaultWithoutDevice: protocol.messageRecoveryAuthorization({
    ...change,
    action: 'reset_retire',
    targetDeviceId: 'device-b',
    operationId: 'OPERATION-B',
  }),
  linkRequest: request,
  linkApproval: protocol.messageDeviceLinkAuthorization(
    'approve',
    protocol.messageDeviceLinkApprovalPayload({ record, approverDeviceId: 'device-b', packageValue: linkPackage }),
  ),
  linkRejection: protocol.messageDeviceLinkAuthorization(
    'reject',
    protocol.messageDeviceLinkRejectionPayload({ record, approverDeviceId: 'device-b' }),
  ),
  linkCompletion: protocol.messageDeviceLinkAuthorization(
    'complete',
    protocol.messageDeviceLinkCompletionPayload(record),
  ),
  comparisonCode: protocol.messageDeviceLinkComparisonCode(record.requestDigest),

  vaultFingerprint: protocol.recoveryFingerprint(7, 3, 'recovery'),
  conversationFingerprint: protocol.conversationFingerprint(
    message.conversationId,
    [
      { ...device, ...keys },
      { ...device, ...keys, userId: 12 },
    ],
    [{ userId: 7, epoch: 3, recoveryPublicKey: 'recovery' }],
  ),

  message: sealed(contexts.content(message)),
  attachment: sealed(contexts.attachment(message, 'blob-a')),
  ownEnvelope: sealed(contexts.ownDevice(message, device.deviceId)),
  recoveryEnvelope: sealed(
    contexts.recoveryEnvelope(message, 7, 3),
    deriveKey.recoveryEnvelope(shared, contexts.recoveryEnvelope(message, 7, 3)),
  ),
  preview: toBase64(
    protocol.sealPreview(
      deriveKey.notification(shared, message.conversationId),
      key(100, 12),
      message.conversationId,
      'preview',
    ),
  ),
  vaultBundle: sealed(contexts.vaultBundle(7, 'recovery')),
  codeCredential: sealed(
    contexts.vaultCredential(7, 'recovery', protocol.RECOVERY_CODE_KIND, 'c2FsdA=='),
    deriveKey.recoveryCode('0123456789AB'.repeat(4), key(5, 16)),
  ),
  passwordCredential: sealed(contexts.vaultCredential(7, 'recovery', protocol.STRONG_PASSPHRASE_KIND, 'c2FsdA==')),
  linkPackage: sealed(contexts.deviceLinkPackage(record), deriveKey.deviceLinkPackage(shared, record.requestDigest)),

  localRecord: sealed(contexts.localRecord('outbox')),
  localBytes: sealed(contexts.localBytes('outbox')),
  contentKeyCache: sealed(contexts.contentKeyCache('message-a')),
  unlockedVault: sealed(contexts.recoveryLocal(7, 'installation-a', 'unlocked')),
  vaultPin: sealed(contexts.recoveryLocal(7, 'installation-a', 'pin')),
  ownLabels: [protocol.labels.preparedSetup, protocol.labels.setupFlight].join(' '),
};

// Takes the names from both sides. A stored vector that nothing builds any more fails, and so does
// a new entry without a stored vector, because one of the two values is then undefined.
it.each(Object.keys({ ...vectors, ...made }))('keeps to what was agreed on: %s', (name) => {
  expect(made[name]).toBe((vectors as Record<string, string>)[name]);
});

it('gives each purpose a label of its own', () => {
  const all = Object.values(protocol.labels);
  // A set drops duplicates, so two purposes with the same label would make it smaller than the
  // list.
  expect(new Set(all).size).toBe(all.length);
});

it('signs the same about a vault whatever its order, and about a conversation too', () => {
  // Swaps the credentials and adds a `revision`, which must not count towards the digest.
  const turned = { ...payload, credentials: [codeCredential, passwordCredential], revision: 9 };
  expect(protocol.recoveryPayloadDigest(turned)).toBe(protocol.recoveryPayloadDigest(payload));
  const vaults = [
    { userId: 7, epoch: 3, recoveryPublicKey: 'a' },
    { userId: 12, epoch: 1, recoveryPublicKey: 'b' },
  ];
  const forwards = protocol.recoverySafetyFingerprint(vaults);
  // Copied first, because `reverse` would turn the original array round in place.
  expect(protocol.recoverySafetyFingerprint([...vaults].reverse())).toBe(forwards);
  // Twelve groups of five upper-case hexadecimal digits, 60 digits in all.
  expect(forwards).toMatch(/^([0-9A-F]{5} ){11}[0-9A-F]{5}$/);
});

it('shows leading zeros of a comparison code, and none for what is no digest', () => {
  expect(protocol.messageDeviceLinkComparisonCode(protocol.digestOf('abc'))).toBe('0249 4049 4593');
  // The letters are all valid hexadecimal digits, so it is the length that gets this one refused.
  expect(() => protocol.messageDeviceLinkComparisonCode('abc')).toThrow('Device-link request digest is invalid.');
});

it('reads base64 in every form, and refuses what has another length', () => {
  // Chosen so that both characters in which the two alphabets differ occur: the first three bytes
  // split into the values 62, 63, 62 and 63, written `+/+/` or `-_-_`. The fourth byte brings in
  // the padding.
  const bytes = Uint8Array.of(251, 255, 191, 0);
  for (const text of ['+/+/AA==', '-_-_AA', '+/+/AA']) expect(fromBase64(text)).toEqual(bytes);
  // Good base64, but of 4 bytes instead of 32. The next line fails earlier, in the decoding, and
  // has to end in the same message.
  expect(() => protocol.bytesOf('+/+/AA', 32, 'Recovery public key')).toThrow('Recovery public key is invalid.');
  expect(() => protocol.bytesOf('no base64!', 32, 'Recovery public key')).toThrow('Recovery public key is invalid.');
});

it('believes only a signature of that key over that text', () => {
  const seed = key(9);
  const signingKey = toBase64(ed25519.getPublicKey(seed));
  const signature = protocol.signText(seed, 'text');
  // A signature that has lost its padding is still accepted.
  expect(protocol.isSignedBy(signingKey, 'text', signature.replace(/=+$/, ''))).toBe(true);
  expect(protocol.isSignedBy(signingKey, 'Text', signature)).toBe(false);
  // Something too short to be a signature has to give false, not an error that the caller would
  // need to catch.
  expect(protocol.isSignedBy(signingKey, 'text', '')).toBe(false);
  // A key of low order, under which a forged signature would fit any text.
  const lowOrder = toBase64(Uint8Array.of(1, ...new Uint8Array(31)));
  // The first half encodes the neutral point and the second half the scalar zero. With the neutral
  // point as key too, the Ed25519 equation comes out as neutral = neutral whatever the text's hash
  // is, so the key itself has to be refused.
  const forged = toBase64(Uint8Array.of(1, ...new Uint8Array(63)));
  expect(protocol.isSignedBy(lowOrder, 'text', forged)).toBe(false);
});

it('agrees on no secret with a key that everybody could share', () => {
  // A public key of low order leads to the same result with any private key, so the outcome would
  // be no secret. It has to throw before a key is derived from it.
  expect(() => protocol.sharedSecret(key(1), new Uint8Array(32))).toThrow('Invalid X25519 public key.');
});

// The sealed package with which a trusted device hands the key of the recovery vault to a new one.
import { ed25519 } from '@noble/curves/ed25519.js';
import { sha256 } from '@noble/hashes/sha2.js';

import { randomBytes } from '@/native/random';

import { bytesOf, fromBase64, textOf, toBase64, toHex, utf8 } from '../protocol/bytes';
import { MESSAGE_RECOVERY_SUITE } from '../protocol/labels';
import {
  messageDeviceLinkAuthorization,
  messageDeviceLinkCompletionPayload,
  type MessageDeviceLinkPackage,
} from '../protocol/linkTexts';
import {
  contexts,
  deriveKey,
  KEY_LENGTH,
  NONCE_LENGTH,
  open,
  publicKeyOf,
  seal,
  sharedSecret,
} from '../protocol/sealing';
import { signText } from '../protocol/signatures';
import type { MessageDeviceLinkRecord } from './records';
import { verifyMessageDeviceLinkRequest } from './verify';

export const MESSAGE_DEVICE_LINK_SUITE = MESSAGE_RECOVERY_SUITE;

/** The caller overwrites the private key once it has done its work. */
export function createMessageDeviceLinkKeyPair(): { privateKey: Uint8Array; publicKey: Uint8Array } {
  const privateKey = randomBytes(KEY_LENGTH);
  return { privateKey, publicKey: publicKeyOf(privateKey) };
}

/** `name` is how errors call the public key. */
function packageKey(privateKey: Uint8Array, publicKey: string, name: string, requestDigest: string): Uint8Array {
  // Both directions meet here. Sealing combines its fresh private key with the requester's public
  // key, opening combines the requester's private key with the public key from the package, and
  // both must arrive at the same secret. The request digest goes into the derivation, so the two
  // sides also have to agree on the request.
  const shared = sharedSecret(privateKey, bytesOf(publicKey, KEY_LENGTH, name), `${name} is invalid.`);
  const key = deriveKey.deviceLinkPackage(shared, requestDigest);
  shared.fill(0);
  return key;
}

/**
 * Runs on the approving device. The public half of a key pair made for this one package travels
 * with it, so that the requester can derive the same key. The completion seed goes inside the
 * ciphertext and its public key outside: whoever signs with that seed shows that the package was
 * opened.
 */
export function sealMessageDeviceLinkPackage({
  record,
  vaultKey,
}: {
  record: MessageDeviceLinkRecord;
  vaultKey: Uint8Array;
}): MessageDeviceLinkPackage {
  // Has to come first, since the vault key is about to be sealed to the public key that this
  // record names.
  verifyMessageDeviceLinkRequest(record);
  if (vaultKey.length !== KEY_LENGTH) throw new Error('Recovery vault key is invalid.');
  const { id, requestDigest, vaultEpoch, vaultId } = record;
  const own = createMessageDeviceLinkKeyPair();
  const key = packageKey(own.privateKey, record.ephemeralPublicKey, 'Device-link public key', requestDigest);
  own.privateKey.fill(0);

  const seed = randomBytes(KEY_LENGTH);
  const nonce = randomBytes(NONCE_LENGTH);
  // The request and vault fields are repeated inside the ciphertext so that the opening side can
  // compare them with its own record.
  const content = {
    version: 1,
    requestId: id,
    requestDigest,
    vaultId,
    vaultEpoch,
    vaultKey: toBase64(vaultKey),
    completionSigningSeed: toBase64(seed),
  };
  const ciphertext = seal(key, nonce, contexts.deviceLinkPackage(record), utf8(JSON.stringify(content)));
  const completionPublicKey = toBase64(ed25519.getPublicKey(seed));
  // Only now, because the ciphertext and `completionPublicKey` are both made from these bytes.
  // Wiping the seed earlier would yield a public key that does not match the sealed seed, and
  // opening would fail.
  key.fill(0);
  seed.fill(0);
  // `digest` is taken over the raw ciphertext bytes, not over their base64 text.
  return {
    suite: MESSAGE_DEVICE_LINK_SUITE,
    ephemeralPublicKey: toBase64(own.publicKey),
    nonce: toBase64(nonce),
    ciphertext: toBase64(ciphertext),
    digest: toHex(sha256(ciphertext)),
    completionPublicKey,
  };
}

/** A wrong key and a changed package look alike. */
function readContent(key: Uint8Array, record: MessageDeviceLinkRecord, sealed: MessageDeviceLinkPackage) {
  try {
    const nonce = bytesOf(sealed.nonce, NONCE_LENGTH, 'Device-link package nonce');
    const plaintext = open(key, nonce, contexts.deviceLinkPackage(record), fromBase64(sealed.ciphertext));
    // `Object` turns a plaintext such as `null` into an empty object, so the caller's field checks
    // refuse it instead of failing on a property read.
    return Object(JSON.parse(textOf(plaintext))) as Record<string, unknown>;
  } catch {
    throw new Error('Device-link approval package could not be verified.');
  } finally {
    // Runs on success and on failure alike, so the key that was passed in cannot be used again
    // afterwards.
    key.fill(0);
  }
}

export interface OpenedDeviceLinkPackage {
  vaultKey: Uint8Array;
  /** Proves to the server that the package could be opened. */
  completionSigningSeed: Uint8Array;
}

/** The caller overwrites both keys once they have done their work. */
export function openMessageDeviceLinkPackage({
  record,
  requesterPrivateKey,
}: {
  record: MessageDeviceLinkRecord;
  requesterPrivateKey: Uint8Array;
}): OpenedDeviceLinkPackage {
  const sealed = record.package;
  if (!sealed) throw new Error('Device-link approval package is not ready.');
  if (requesterPrivateKey.length !== KEY_LENGTH) throw new Error('Device-link private key is unavailable.');
  const { ephemeralPublicKey } = sealed;
  const key = packageKey(requesterPrivateKey, ephemeralPublicKey, 'Approver package public key', record.requestDigest);
  const content = readContent(key, record, sealed);

  // The epoch may arrive as text or as a number: "3" matches 3. The other fields must match
  // exactly, type included.
  const isForRequest =
    content.version === 1 &&
    content.requestId === record.id &&
    content.requestDigest === record.requestDigest &&
    content.vaultId === record.vaultId &&
    Number(content.vaultEpoch) === record.vaultEpoch;
  if (!isForRequest) throw new Error('Device-link approval package targets another request.');

  const vaultKey = bytesOf(String(content.vaultKey), KEY_LENGTH, 'Recovery vault key');
  const completionSigningSeed = bytesOf(
    String(content.completionSigningSeed),
    KEY_LENGTH,
    'Device-link completion key',
  );
  // Ties the seed from inside the ciphertext to the public key outside it. On a mismatch the
  // caller never receives the two keys and could not overwrite them, so that happens here before
  // the throw.
  if (toBase64(ed25519.getPublicKey(completionSigningSeed)) !== sealed.completionPublicKey) {
    vaultKey.fill(0);
    completionSigningSeed.fill(0);
    throw new Error('Device-link completion key does not match the approval.');
  }
  return { vaultKey, completionSigningSeed };
}

export const deviceLinkCompletionText = (record: MessageDeviceLinkRecord): string =>
  messageDeviceLinkAuthorization('complete', messageDeviceLinkCompletionPayload(record));

/**
 * Returns the text together with its signature, so that the caller can pass on exactly what was
 * signed. The seed is not overwritten here; that stays with the caller.
 */
export function signMessageDeviceLinkCompletion(record: MessageDeviceLinkRecord, completionSigningSeed: Uint8Array) {
  const authorization = deviceLinkCompletionText(record);
  return { authorization, signature: signText(completionSigningSeed, authorization) };
}

// What a device checks about a link before it acts on it. The server only carries it, and could have changed anything.
import { sha256 } from '@noble/hashes/sha2.js';

import { bytesOf, fromBase64, toHex } from '../protocol/bytes';
import {
  messageDeviceLinkApprovalPayload,
  messageDeviceLinkAuthorization,
  messageDeviceLinkComparisonCode,
  messageDeviceLinkDigest,
  messageDeviceLinkRejectionPayload,
  readDeviceLinkRequest,
  type DeviceLinkRequestPayload,
  type MessageDeviceLinkPackage,
} from '../protocol/linkTexts';
import { isSignedBy } from '../protocol/signatures';
import type { MessageDeviceLinkRecord } from './records';

/**
 * The shortest ciphertext that digestFits accepts: 16 bytes pass, while 15 are refused even when
 * their digest fits.
 */
const TAG_BYTES = 16;

interface Signed {
  text: string;
  signature: string;
  by: string;
  /** How errors call the signature and the key. */
  names: { signature: string; key: string };
}

/**
 * The results of bytesOf are dropped, as it is called for the length check alone. Input of a wrong
 * length is thus reported under its own name before isSignedBy sees it, and false is left for a
 * well-formed signature that does not match.
 */
function isSigned({ text, signature, by, names }: Signed): boolean {
  bytesOf(signature, 64, names.signature);
  bytesOf(by, 32, names.key);
  return isSignedBy(by, text, signature);
}

/**
 * Compared under the same name in the signed text and in the record. signingKey has to be among
 * them: it ties the key that checks the signature to the text which that signature covers.
 */
const OF_DEVICE = [
  'deviceId',
  'installationId',
  'identityKey',
  'signingKey',
  'notificationPublicKey',
  'ephemeralPublicKey',
  'vaultId',
] as const;

/** Gives what the new device signed. Throws unless the record shows exactly that. */
export function verifyMessageDeviceLinkRequest(record: MessageDeviceLinkRecord): Partial<DeviceLinkRequestPayload> {
  const { ephemeralPublicKey, requestAuthorization, requestDigest, requestSignature, signingKey } = record;
  const payload = readDeviceLinkRequest(requestAuthorization);
  // Each step leans on the one before: the digest is computed from the signed text, and the
  // comparison code from that digest. A field that the text lacks counts as '' or 0, so a text
  // without vaultId fits only a record whose vaultId is ''.
  const isSame =
    messageDeviceLinkDigest(requestAuthorization) === requestDigest &&
    messageDeviceLinkComparisonCode(requestDigest) === record.comparisonCode &&
    String(payload.requestId ?? '') === record.id &&
    OF_DEVICE.every((name) => String(payload[name] ?? '') === record[name]) &&
    Number(payload.vaultEpoch ?? 0) === record.vaultEpoch;
  if (!isSame) throw new Error('Device-link request identity is invalid.');

  const names = { signature: 'Device-link request signature', key: 'Pending device signing key' };
  if (!isSigned({ text: requestAuthorization, signature: requestSignature, by: signingKey, names })) {
    throw new Error('Device-link request signature is invalid.');
  }
  // The key itself was compared with the signed one above, so only its length is left to check.
  bytesOf(ephemeralPublicKey, 32, 'Device-link public key');
  return payload;
}

/**
 * The digest is over the decoded bytes, not over their base64 text.
 */
const digestFits = ({ ciphertext, digest }: MessageDeviceLinkPackage): boolean => {
  const bytes = fromBase64(ciphertext);
  return bytes.length >= TAG_BYTES && toHex(sha256(bytes)) === digest;
};

/** `approvalSigningKey`: the vault's, as this device knows it. Gives the text that both signatures cover. */
export function verifyMessageDeviceLinkApproval({
  record,
  approvalSigningKey,
}: {
  record: MessageDeviceLinkRecord;
  approvalSigningKey: string;
}): string {
  const { approverDeviceId, approverSigningKey, decisionAuthorization, package: packageValue } = record;
  if (!packageValue || !approverDeviceId || !approverSigningKey) throw new Error('Device-link approval is incomplete.');

  // The text is built anew from the record instead of being taken from decisionAuthorization. If a
  // field that goes into it was changed, the two texts differ.
  const payload = messageDeviceLinkApprovalPayload({ record, approverDeviceId, packageValue });
  const text = messageDeviceLinkAuthorization('approve', payload);
  const isSame =
    text === decisionAuthorization &&
    messageDeviceLinkDigest(text) === record.decisionDigest &&
    digestFits(packageValue);
  if (!isSame) throw new Error('Device-link approval transcript is invalid.');

  const byDevice = { signature: 'Approver device signature', key: 'Approver device signing key' };
  if (!isSigned({ text, signature: record.decisionSignature, by: approverSigningKey, names: byDevice })) {
    throw new Error('Approver device signature is invalid.');
  }
  const byVault = { signature: 'Recovery approval signature', key: 'Recovery approval signing key' };
  // This key comes from the caller and not from the record, which would be the server's word for
  // it.
  if (!isSigned({ text, signature: record.recoveryApprovalSignature, by: approvalSigningKey, names: byVault })) {
    throw new Error('Recovery approval signature is invalid.');
  }
  return text;
}

/**
 * Gives the text that the rejecting device signed. It is rebuilt as for an approval, but with
 * 'reject', so the one decision cannot pass for the other. There is no package here and no
 * signature of the vault.
 */
export function verifyMessageDeviceLinkRejection(record: MessageDeviceLinkRecord): string {
  const { approverDeviceId, approverSigningKey, decisionSignature } = record;
  if (!approverDeviceId || !approverSigningKey) throw new Error('Device-link rejection is incomplete.');
  const payload = messageDeviceLinkRejectionPayload({ record, approverDeviceId });
  const text = messageDeviceLinkAuthorization('reject', payload);
  const names = { signature: 'Rejecting device signature', key: 'Rejecting device signing key' };
  // The order matters for the error: the signature is looked at only once the text and digest fit,
  // and one of a wrong length throws from isSigned instead of giving false.
  const isValid =
    text === record.decisionAuthorization &&
    messageDeviceLinkDigest(text) === record.decisionDigest &&
    isSigned({ text, signature: decisionSignature, by: approverSigningKey, names });
  if (!isValid) throw new Error('Device-link rejection transcript is invalid.');
  return text;
}

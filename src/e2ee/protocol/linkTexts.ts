// What the two devices of a device link sign, and the service builds again.
import { canonicalJson, digestOf } from './canonicalJson';
import { labels } from './labels';

/**
 * The action is part of the signed text, so a signature under an approval can't be used for a
 * rejection of the same request.
 */
export type DeviceLinkAction = 'request' | 'approve' | 'reject' | 'complete';

/**
 * The label and action stand on the first line, the payload on the second. Canonical JSON makes
 * the text independent of the order in which either side fills in the fields; a single differing
 * byte would spoil the signature and the digest.
 */
export const messageDeviceLinkAuthorization = (action: DeviceLinkAction, payload: object): string =>
  `${labels.deviceLink}:${action}\n${canonicalJson(payload)}`;

/**
 * Taken over the whole authorization text, with its label and action, not over the payload alone.
 */
export const messageDeviceLinkDigest = digestOf;

/** Twelve digits that both devices show. */
export function messageDeviceLinkComparisonCode(requestDigest: string): string {
  // Needed because `parseInt` would accept a short text, or stop at the first wrong character, and
  // still give a code.
  if (!/^[0-9a-f]{64}$/i.test(requestDigest)) throw new Error('Device-link request digest is invalid.');
  // Twelve hexadecimal digits are 48 bits, which a number holds exactly. For a digest that begins
  // with `ba7816bf8f01` this is 205024940494593; the remainder loses its leading zero, which the
  // padding restores: 024940494593, shown as `0249 4049 4593`.
  const digits = String(parseInt(requestDigest.slice(0, 12), 16) % 10 ** 12).padStart(12, '0');
  return digits.replace(/(.{4})(.{4})/, '$1 $2 ');
}

/**
 * The whole of what a new device signs when it asks to be linked. Another field here changes the
 * text, and with it the digest and the comparison code, so devices and service would have to
 * change together.
 */
export interface DeviceLinkRequestPayload {
  capabilitiesDigest: string;
  deviceId: string;
  ephemeralPublicKey: string;
  identityKey: string;
  installationId: string;
  notificationPublicKey: string;
  requestId: string;
  signingKey: string;
  userId: number;
  vaultEpoch: number;
  vaultId: string;
}

/** Only what belongs to it, whatever else the given object holds. */
export const messageDeviceLinkRequestPayload = (from: DeviceLinkRequestPayload): DeviceLinkRequestPayload => ({
  capabilitiesDigest: from.capabilitiesDigest,
  deviceId: from.deviceId,
  ephemeralPublicKey: from.ephemeralPublicKey,
  identityKey: from.identityKey,
  installationId: from.installationId,
  notificationPublicKey: from.notificationPublicKey,
  requestId: from.requestId,
  signingKey: from.signingKey,
  userId: from.userId,
  vaultEpoch: from.vaultEpoch,
  vaultId: from.vaultId,
});

/** The payload that a request's authorization carries. */
export function readDeviceLinkRequest(authorization: string): Partial<DeviceLinkRequestPayload> {
  const start = `${labels.deviceLink}:request\n`;
  try {
    // Thrown inside the `try` on purpose: a wrong beginning and broken JSON both end in the one
    // message below.
    if (!authorization.startsWith(start)) throw new Error('It begins otherwise');
    // `Object` turns a JSON `null` into an empty object, so callers can read fields without a
    // check. No field is tested here and no signature either, hence the `Partial`.
    return Object(JSON.parse(authorization.slice(start.length))) as Partial<DeviceLinkRequestPayload>;
  } catch {
    throw new Error('Device-link request authorization is invalid.');
  }
}

export interface MessageDeviceLinkPackage {
  suite: string;
  ephemeralPublicKey: string;
  nonce: string;
  ciphertext: string;
  /** SHA-256 of the ciphertext's bytes in lower-case hexadecimal digits. */
  digest: string;
  completionPublicKey: string;
}

/** The fields of a device-link record that its later texts are made of. */
export interface DeviceLinkTranscript {
  id: string;
  deviceId: string;
  vaultId: string;
  vaultEpoch: number;
  requestAuthorization: string;
  requestDigest: string;
  decisionDigest: string;
  /**
   * While this is null, no completion text can be made.
   */
  package: MessageDeviceLinkPackage | null;
}

/**
 * The part that approval, rejection and completion have in common. The record has no user id of
 * its own, so it is read from the signed request; a request without one gives 0, and one that
 * can't be read throws.
 */
const requestOf = (record: Omit<DeviceLinkTranscript, 'deviceId' | 'decisionDigest' | 'package'>) => ({
  requestDigest: record.requestDigest,
  requestId: record.id,
  userId: Number(readDeviceLinkRequest(record.requestAuthorization).userId ?? 0),
  vaultEpoch: record.vaultEpoch,
  vaultId: record.vaultId,
});

/**
 * The ciphertext itself isn't signed, but its digest is, along with the nonce and both public keys
 * of the package.
 */
export const messageDeviceLinkApprovalPayload = (from: {
  record: DeviceLinkTranscript;
  approverDeviceId: string;
  packageValue: MessageDeviceLinkPackage;
}) => ({
  approverDeviceId: from.approverDeviceId,
  completionPublicKey: from.packageValue.completionPublicKey,
  packageDigest: from.packageValue.digest,
  packageEphemeralPublicKey: from.packageValue.ephemeralPublicKey,
  packageNonce: from.packageValue.nonce,
  packageSuite: from.packageValue.suite,
  ...requestOf(from.record),
});

export const messageDeviceLinkRejectionPayload = (from: {
  record: DeviceLinkTranscript;
  approverDeviceId: string;
}) => ({
  approverDeviceId: from.approverDeviceId,
  ...requestOf(from.record),
});

/**
 * Carries `decisionDigest`, which ties the completion to one particular decision, and names the
 * new device instead of the approver.
 */
export function messageDeviceLinkCompletionPayload(record: DeviceLinkTranscript) {
  if (!record.package) throw new Error('Device-link approval package is not ready.');
  return {
    completionPublicKey: record.package.completionPublicKey,
    decisionDigest: record.decisionDigest,
    deviceId: record.deviceId,
    packageDigest: record.package.digest,
    ...requestOf(record),
  };
}

import {
  messageDeviceLinkComparisonCode,
  messageDeviceLinkDigest,
  type MessageDeviceLinkPackage,
} from '../../../src/e2ee/protocol';
import type { Data } from '../../data';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';
import { ownDevice, type MessageDevice } from './devices';
import { currentVault } from './vaults';

/** A new device's request that another device of the same person hands it the key of the recovery vault. */
export interface DeviceLink {
  id: string;
  personId: number;
  /** Made by the new device. */
  requestId: string;
  /** What the new device was when it asked: its signature covers it. */
  device: Pick<
    MessageDevice,
    'deviceId' | 'installationId' | 'platform' | 'identityKey' | 'signingKey' | 'notificationPublicKey'
  >;
  ephemeralPublicKey: string;
  requestAuthorization: string;
  requestSignature: string;
  vaultId: string;
  vaultEpoch: number;
  decision: LinkDecision | null;
  /** The devices that the new one took the place of. */
  retiredDeviceIds: string[];
  createdAt: string;
  updatedAt: string;
  expiresAt: string;
  completedAt: string | null;
}

export interface LinkDecision {
  /** Null when the request was rejected. */
  package: MessageDeviceLinkPackage | null;
  approverDeviceId: string;
  approverSigningKey: string;
  authorization: string;
  signature: string;
  recoveryApprovalSignature: string;
  decidedAt: string;
}

// They are never removed: a device that comes back after a year still learns how its request ended.
export const deviceLinks = defineTable<DeviceLink>('messageDeviceLinks', String);

type LinkStatus = 'pending' | 'approved' | 'completed' | 'rejected' | 'expired';

export function statusOf(data: Data, link: Readonly<DeviceLink>): LinkStatus {
  const { completedAt, decision, device, personId } = link;
  if (completedAt) return 'completed';
  if (decision && !decision.package) return 'rejected';
  // Nobody can finish it when the vault was replaced, or the device got in by the password or was turned away.
  const isOpen =
    currentVault(data, personId)?.id === link.vaultId &&
    ownDevice(data, personId, device.deviceId).standing === 'pending';
  if (!isOpen) return 'expired';
  if (decision) return 'approved';
  return Date.parse(link.expiresAt) > Date.now() ? 'pending' : 'expired';
}

export function ownLink(data: Data, personId: number, requestId: string): Readonly<DeviceLink> {
  const link = data.table(deviceLinks).find((one) => one.requestId === requestId && one.personId === personId);
  if (!link) throw new Refusal(404, 'This device-link request does not exist.');
  return link;
}

export function linkRecord(data: Data, link: Readonly<DeviceLink>) {
  const { decision } = link;
  const requestDigest = messageDeviceLinkDigest(link.requestAuthorization);
  return {
    id: link.requestId,
    status: statusOf(data, link),
    ...link.device,
    ephemeralPublicKey: link.ephemeralPublicKey,
    requestAuthorization: link.requestAuthorization,
    requestSignature: link.requestSignature,
    requestDigest,
    comparisonCode: messageDeviceLinkComparisonCode(requestDigest),
    vaultId: link.vaultId,
    vaultEpoch: link.vaultEpoch,
    approverDeviceId: decision?.approverDeviceId ?? '',
    approverSigningKey: decision?.approverSigningKey ?? '',
    decisionAuthorization: decision?.authorization ?? '',
    decisionDigest: decision ? messageDeviceLinkDigest(decision.authorization) : '',
    decisionSignature: decision?.signature ?? '',
    recoveryApprovalSignature: decision?.recoveryApprovalSignature ?? '',
    package: decision?.package ?? null,
    expiresAt: link.expiresAt,
    decidedAt: decision?.decidedAt ?? null,
    completedAt: link.completedAt,
    retiredDeviceIds: link.retiredDeviceIds,
    createdAt: link.createdAt,
    updatedAt: link.updatedAt,
  };
}

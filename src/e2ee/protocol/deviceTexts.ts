// What a messaging device signs about itself, and the service builds again to check it.
import { digestOf } from './canonicalJson';
import { labels, MESSAGE_DEVICE_CAPABILITIES } from './labels';

export interface DeviceName {
  userId: number;
  deviceId: string;
  installationId: string;
}

export const deviceRetirementText = ({ userId, deviceId, installationId }: DeviceName): string =>
  [labels.deviceRetirement, 'self', userId, deviceId, installationId].join(':');

export const sessionResetText = ({ userId, deviceId, installationId }: DeviceName, operationId: string): string =>
  [labels.sessionReset, userId, deviceId, installationId, operationId].join(':');

/** The same for any order of the capabilities. */
export const capabilitiesDigest = (capabilities: readonly string[] = MESSAGE_DEVICE_CAPABILITIES): string =>
  digestOf(JSON.stringify([...new Set(capabilities)].sort()));

interface DeviceToApprove extends DeviceName {
  vaultId: string;
  vaultEpoch: number;
  identityKey: string;
  signingKey: string;
  notificationPublicKey: string;
  capabilities?: readonly string[];
}

/** The challenge that the user's recovery vault signs to let a new device in. */
export const deviceApprovalText = (device: DeviceToApprove): string =>
  [
    labels.deviceApproval,
    'activate',
    device.userId,
    device.vaultId,
    device.vaultEpoch,
    device.deviceId,
    device.installationId,
    device.identityKey,
    device.signingKey,
    device.notificationPublicKey,
    capabilitiesDigest(device.capabilities),
  ].join(':');

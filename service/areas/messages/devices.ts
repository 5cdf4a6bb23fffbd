import { deviceApprovalText, fromBase64, toBase64 } from '../../../src/e2ee/protocol';
import { now } from '../../clock';
import type { Data } from '../../data';
import { Refusal } from '../../refusal';
import { defineTable } from '../../table';
import { addOneTimeKeys, dropOneTimeKeys } from './oneTimeKeys';
import { currentVault } from './vaults';

/** What a device says about itself when it registers. */
export interface DeviceRegistration {
  deviceId: string;
  installationId: string;
  platform: string;
  capabilities: string[];
  identityKey: string;
  signingKey: string;
  notificationPublicKey: string;
  pushInstallationId: string | null;
}

/** One person's messaging on one installation of the app. */
export interface MessageDevice extends DeviceRegistration {
  id: string;
  personId: number;
  /**
   * A new device is "pending" until it is let in, if its person has a recovery vault. A sign-out suspends a device until
   * the next sign-in; a retired one never comes back.
   */
  standing: 'active' | 'pending' | 'suspended' | 'retired';
  /** Goes up whenever the device starts all its sessions anew. */
  sessionGeneration: number;
  lastSeenAt: string;
}

export const messageDevices = defineTable<MessageDevice>('messageDevices', String);

const LEASE_MS = 90 * 24 * 60 * 60 * 1000;
export const leaseOf = ({ lastSeenAt }: Readonly<MessageDevice>) =>
  new Date(Date.parse(lastSeenAt) + LEASE_MS).toISOString();

export const devicesOf = (data: Data, personId: number) => data.table(messageDevices).having('personId', personId);

const NEW_IDENTITY = { code: 'message_device_new_identity_required' };
// With the code, since a device that keeps asking for something of its old registration would never get on.
const unknownDevice = () => new Refusal(404, 'This messaging device is not registered.', NEW_IDENTITY);
const newIdentityRequired = () => new Refusal(409, 'This messaging device needs new keys.', NEW_IDENTITY);
export const retiredDevice = () =>
  new Refusal(409, 'This messaging device was removed.', { code: 'message_device_permanently_retired' });

/** A device of this person, whatever its standing. Other people's are unknown, and so is a device elsewhere. */
export function ownDevice(data: Data, personId: number, deviceId: string, installationId?: string) {
  const device = data.table(messageDevices).find((one) => one.deviceId === deviceId);
  if (device?.personId !== personId) throw unknownDevice();
  if (installationId !== undefined && device.installationId !== installationId) throw unknownDevice();
  return device;
}

export const isTrusted = ({ standing }: Readonly<MessageDevice>) => standing === 'active' || standing === 'suspended';

/** A device that may act for its person: send, change the recovery vault, let others in. */
export function trustedDevice(data: Data, personId: number, deviceId: string): Readonly<MessageDevice> {
  const device = ownDevice(data, personId, deviceId);
  if (device.standing === 'retired') throw retiredDevice();
  if (device.standing === 'pending') {
    const code = 'message_device_recovery_approval_pending';
    throw new Refusal(403, 'This device is still waiting for encrypted recovery approval.', { code });
  }
  return device;
}

const sameKey = (a: string, b: string) => toBase64(fromBase64(a)) === toBase64(fromBase64(b));

/** A registration proves nothing, so it changes none of the keys that others trust. */
const isSameIdentity = (device: MessageDevice, registration: DeviceRegistration) =>
  device.installationId === registration.installationId &&
  (['identityKey', 'signingKey', 'notificationPublicKey'] as const).every((key) =>
    sameKey(device[key], registration[key]),
  );

/** Adds a device, or hears again from a known one. */
export function registerDevice(
  data: Data,
  personId: number,
  registration: DeviceRegistration,
  keys: Record<string, string>,
): Readonly<MessageDevice> {
  const table = data.table(messageDevices);
  const known = table.find((one) => one.deviceId === registration.deviceId);
  if (known && known.personId !== personId) {
    const code = 'device_id_owned_by_another_account';
    throw new Refusal(409, 'This device belongs to another account.', { code });
  }
  if (known?.standing === 'retired') throw retiredDevice();
  if (known && !isSameIdentity(known, registration)) throw newIdentityRequired();
  const usesOldKeys = ({ identityKey, signingKey }: MessageDevice) =>
    sameKey(identityKey, registration.identityKey) || sameKey(signingKey, registration.signingKey);
  // Keys are a device's own: a removed one doesn't come back under another name.
  if (!known && table.find(usesOldKeys)) throw newIdentityRequired();

  const lastSeenAt = now();
  const device = known
    ? table.update(known.id, {
        ...registration,
        lastSeenAt,
        standing: known.standing === 'suspended' ? 'active' : known.standing,
      })
    : table.insert({
        ...registration,
        personId,
        lastSeenAt,
        sessionGeneration: 0,
        standing: currentVault(data, personId) ? 'pending' : 'active',
      });
  addOneTimeKeys(data, device, keys);
  return device;
}

export function retireDevice(data: Data, device: MessageDevice): void {
  data.table(messageDevices).update(device.id, { standing: 'retired' });
  dropOneTimeKeys(data, device);
}

/** Lets a waiting device in. It takes the place of what the same installation had before: gives those devices' ids. */
export function approveDevice(data: Data, device: MessageDevice): string[] {
  data.table(messageDevices).update(device.id, { standing: 'active', lastSeenAt: now() });
  const replaced = devicesOf(data, device.personId).filter(
    (one) => one.installationId === device.installationId && one.id !== device.id && one.standing !== 'retired',
  );
  for (const one of replaced) retireDevice(data, one);
  return replaced.map(({ deviceId }) => deviceId);
}

/** What the person's recovery vault has to sign to let the device in; empty for one that doesn't wait for it. */
export function approvalChallenge(data: Data, device: MessageDevice): string {
  const vault = currentVault(data, device.personId);
  if (device.standing !== 'pending' || !vault) return '';
  return deviceApprovalText({ ...device, userId: device.personId, vaultId: vault.id, vaultEpoch: vault.epoch });
}

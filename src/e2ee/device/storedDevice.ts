// Puts this device to sleep and wakes it. Nothing is prepared for that, so a start and a sign-out stay quick.
import { alone } from '@/core/alone';
import { isRefusedWith } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import {
  getExistingPushInstallationId,
  getOrCreateInstallationId,
  messageE2eeDeviceIdKey,
  scopedMessageE2eeDeviceIdKey,
} from '@/core/installation';
import { readStoredToken } from '@/core/session/tokens';
import { keyValue } from '@/native/keyValue';

import { keyFor, LEGACY_ACCOUNT, nativeOlmAccountId, preparing } from './storageKeys';

interface StoredDevice {
  installationId: string;
  deviceId: string;
}

/** This installation, as far as it is one of the user's messaging devices. */
export async function findStoredDevice(userId: number): Promise<StoredDevice | null> {
  if (!userId) return null;
  const installationId = await getOrCreateInstallationId();
  const deviceId =
    (await readStoredToken(scopedMessageE2eeDeviceIdKey(userId, installationId))) ??
    (await readStoredToken(messageE2eeDeviceIdKey(userId)));
  if (!deviceId) return null;
  // Only now, so that nobody who has never opened Messages loads the engine.
  const { hasPersistedMessageOlmEngine, reconcilePersistedMessageOlmEngineRemoval } = await import('./engineRemoval');
  const accountId = nativeOlmAccountId(userId, installationId);
  if (await reconcilePersistedMessageOlmEngineRemoval(accountId, userId)) return null;
  const hasAccount =
    (await keyValue.getItem(keyFor(LEGACY_ACCOUNT, userId))) !== null ||
    (await hasPersistedMessageOlmEngine(accountId));
  return hasAccount ? { installationId, deviceId } : null;
}

/** False when the server answers that it knows no such device. */
async function tellServer(deviceId: string, action: string, body: object, unknownBy: number[]): Promise<boolean> {
  try {
    await client.post(`/api/messages/e2ee/devices/${encodeURIComponent(deviceId)}/${action}/`, body);
    return true;
  } catch (error) {
    if (isRefusedWith(error, ...unknownBy)) return false;
    throw error;
  }
}

export async function resumeStoredMessageDevice(userId: number): Promise<boolean> {
  // One that is just being prepared has an id already, and the server has yet to hear of it.
  const device = await alone(preparing(userId), () => findStoredDevice(userId));
  if (!device) return false;
  const pushInstallationId = (await getExistingPushInstallationId()) ?? undefined;
  const body = { installationId: device.installationId, pushInstallationId, resume: true };
  return tellServer(device.deviceId, 'heartbeat', body, [404, 409, 410]);
}

export async function suspendStoredMessageDevice(userId: number): Promise<boolean> {
  const device = await findStoredDevice(userId);
  if (!device) return false;
  return tellServer(device.deviceId, 'suspend', { installationId: device.installationId }, [404, 410]);
}

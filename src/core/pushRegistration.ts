import { appHost } from '@/native/app';

import { client } from './api/client';
import { deleteAt } from './api/deleteAt';
import { persist } from './api/persist';
import {
  getOrCreateInstallationId,
  getPushInstallationId,
  messageE2eeDeviceIdKey,
  PUSH_INSTALLATION,
  scopedMessageE2eeDeviceIdKey,
} from './installation';
import { readStoredToken } from './session/tokens';
import { rememberViewer } from './session/viewer';

/** Tells the server where to send this installation's push messages. `token` comes from the phone's push service. */
export async function registerPushToken(token: string | null | undefined, viewerUserId?: number | null): Promise<void> {
  if (!token) return;
  const isSameViewer = rememberViewer();
  // In this order a new installation gets one id for both.
  const installationId = await getPushInstallationId();
  const appInstallationId = await getOrCreateInstallationId();
  const messageDeviceId = viewerUserId
    ? (await readStoredToken(scopedMessageE2eeDeviceIdKey(viewerUserId, appInstallationId))) ||
      (await readStoredToken(messageE2eeDeviceIdKey(viewerUserId)))
    : null;
  // The next viewer registers for themselves.
  if (!isSameViewer()) return;
  const registration = {
    installationId,
    appInstallationId,
    platform: 'android',
    token,
    environment: 'production',
    appVersion: appHost.appVersion,
    runtimeVersion: appHost.runtimeVersion,
    messageDeviceId: messageDeviceId ?? undefined,
  };
  await persist(() => client.post('/api/push/devices/', registration));
}

/** Ends this installation's push messages. Never rejects: a sign-out goes on without it. */
export async function unregisterCurrentPushDevice(): Promise<void> {
  try {
    const installationId = await readStoredToken(PUSH_INSTALLATION);
    if (installationId) await deleteAt(`/api/push/devices/${encodeURIComponent(installationId)}/`);
  } catch (error) {
    console.warn('[push] Could not unregister this installation.', error);
  }
}

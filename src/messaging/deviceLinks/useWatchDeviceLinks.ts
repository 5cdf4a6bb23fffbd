import { useEffect } from 'react';

import { getIsOnline } from '@/core/connectivity';
import { getExistingInstallationId, scopedMessageE2eeDeviceIdKey } from '@/core/installation';
import { getStoredToken } from '@/core/tokens';
import { lifecycle } from '@/native/lifecycle';

import { useDeviceLinkStore } from './store';

/** Somebody who links a device has both at hand and waits. */
const EVERY_MS = 20_000;

/** Whoever has never opened Messages here can let nobody in. */
async function hasMessagingDevice(userId: number): Promise<boolean> {
  const installationId = await getExistingInstallationId();
  if (!installationId) return false;
  return (await getStoredToken(scopedMessageE2eeDeviceIdKey(userId, installationId))) !== null;
}

/** Keeps the store up to date while somebody is signed in and looks at the app. */
export function useWatchDeviceLinks(viewerUserId: number | null): void {
  useEffect(() => {
    if (viewerUserId === null) return;
    let isWatching = true;
    const refresh = async () => {
      if (lifecycle.current() !== 'active' || !getIsOnline() || !(await hasMessagingDevice(viewerUserId))) return;
      if (isWatching) await useDeviceLinkStore.getState().refresh(viewerUserId);
    };
    void refresh();
    const timer = setInterval(refresh, EVERY_MS);
    const stop = lifecycle.subscribe(() => void refresh());
    return () => {
      isWatching = false;
      clearInterval(timer);
      stop();
      useDeviceLinkStore.getState().reset();
    };
  }, [viewerUserId]);
}

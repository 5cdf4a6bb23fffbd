import { useEffect } from 'react';

import { lifecycle } from '@/native/lifecycle';

import { useDeviceLinkStore } from './store';

/** Somebody who links a device has both at hand and waits. */
const EVERY_MS = 20_000;

/** Keeps the store up to date while somebody is signed in and looks at the app. */
export function useWatchDeviceLinks(viewerUserId: number | null): void {
  useEffect(() => {
    if (viewerUserId === null) return;
    const refresh = () => {
      if (lifecycle.current() === 'active') void useDeviceLinkStore.getState().refresh(viewerUserId);
    };
    refresh();
    const timer = setInterval(refresh, EVERY_MS);
    const stop = lifecycle.subscribe(refresh);
    return () => {
      clearInterval(timer);
      stop();
      useDeviceLinkStore.getState().reset();
    };
  }, [viewerUserId]);
}

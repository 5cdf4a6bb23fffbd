import { useCallback } from 'react';
import { useFocusEffect } from 'expo-router';

import { subscribeConnectivity } from '@/core/connectivity';
import { lifecycle } from '@/native/lifecycle';

import { loadsFirst } from './firstScreen';

/** Whoever only takes a picture or answers the phone's question comes back to what they left. */
const LONG_AWAY_MS = 60_000;

/**
 * Runs `load` when the screen comes to show or `load` becomes another one. While the screen shows, it runs again when the
 * connection is back, and when the app comes back to the front after a while.
 */
export function useLoadWhenShown(load: () => unknown): void {
  useFocusEffect(
    useCallback(() => {
      const loading = load();
      if (loading instanceof Promise) loadsFirst(loading);
      let awaySince = Infinity;
      const stops = [
        subscribeConnectivity((isOnline) => {
          if (isOnline) load();
        }),
        lifecycle.subscribe((state) => {
          const now = Date.now();
          if (state === 'active' && now - awaySince >= LONG_AWAY_MS) load();
          awaySince = state === 'active' ? Infinity : Math.min(awaySince, now);
        }),
      ];
      return () => stops.forEach((stop) => stop());
    }, [load]),
  );
}

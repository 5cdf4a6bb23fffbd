import { useCallback } from 'react';
import { useFocusEffect } from 'expo-router';

import { subscribeConnectivity } from '@/core/connectivity';

import { loadsFirst } from './firstScreen';

/** Runs `load` when the screen comes to show or `load` becomes another one, and when the connection is back. */
export function useLoadWhenShown(load: () => unknown): void {
  useFocusEffect(
    useCallback(() => {
      const loading = load();
      if (loading instanceof Promise) loadsFirst(loading);
      return subscribeConnectivity((isOnline) => {
        if (isOnline) load();
      });
    }, [load]),
  );
}

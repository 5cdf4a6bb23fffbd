import { useCallback } from 'react';
import { useFocusEffect } from 'expo-router';

import { subscribeConnectivity } from '@/core/connectivity';
import { localToday } from '@/core/localDate';
import { lifecycle } from '@/native/lifecycle';

import { loadsFirst } from './firstScreen';

/** Whoever only takes a picture or answers the phone's question comes back to what they left. */
const LONG_AWAY_MS = 60_000;

/**
 * Calls `load` each time the app comes back to the front after a while, or on another day: what was of today is of
 * yesterday then. Gives a function that ends it.
 */
export function loadAfterLongAway(load: () => unknown): () => void {
  let awaySince = Infinity;
  let day = localToday();
  return lifecycle.subscribe((state) => {
    const now = Date.now();
    if (state !== 'active') {
      awaySince = Math.min(awaySince, now);
      return;
    }
    if (now - awaySince >= LONG_AWAY_MS || day !== localToday()) load();
    awaySince = Infinity;
    day = localToday();
  });
}

/** The same, and when the connection is back. */
export function loadWhenBack(load: () => unknown): () => void {
  const stops = [subscribeConnectivity((isOnline) => void (isOnline && load())), loadAfterLongAway(load)];
  return () => stops.forEach((stop) => stop());
}

/**
 * Runs `load` when the screen comes to show or `load` becomes another one. While the screen shows, it runs again when the
 * connection is back, and when the app comes back to the front after a while.
 */
export function useLoadWhenShown(load: () => unknown): void {
  useFocusEffect(
    useCallback(() => {
      const loading = load();
      if (loading instanceof Promise) loadsFirst(loading);
      return loadWhenBack(load);
    }, [load]),
  );
}

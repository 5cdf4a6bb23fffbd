import { useSyncExternalStore } from 'react';

import { network } from '@/native/network';
import type { NetworkState } from '@/native/network/types';

type ConnectivityListener = (online: boolean) => void;

// Online until the device says otherwise: a wrong "offline" would keep requests back for nothing.
let online = true;
let tracking = false;
const listeners = new Set<ConnectivityListener>();

export const getIsOnline = (): boolean => online;

/** The listener hears of changes only. Gives a function that removes it. */
export function subscribeConnectivity(listener: ConnectivityListener): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** For screens: draws them again when the device goes offline or comes back. */
export const useIsOnline = (): boolean => useSyncExternalStore(subscribeConnectivity, getIsOnline, getIsOnline);

function emit({ isConnected, isInternetReachable }: NetworkState): void {
  const next = isConnected !== false && isInternetReachable !== false;
  if (next === online) return;
  online = next;
  for (const listener of [...listeners]) {
    try {
      listener(next);
    } catch (error) {
      console.warn('[connectivity] listener threw', error);
    }
  }
}

/** Asks the device now. Gives what is known when it can't tell. */
export async function refreshConnectivity(): Promise<boolean> {
  try {
    emit(await network.get());
  } catch {
    // What was known still holds.
  }
  return online;
}

/** Follows the device's network until the given function is called. While it is followed, further calls do nothing. */
export function startConnectivityTracking(): () => void {
  if (tracking) return () => {};
  tracking = true;
  let unsubscribe: (() => void) | undefined;
  try {
    unsubscribe = network.subscribe(emit);
  } catch {
    // A device without a network monitor counts as online.
  }
  void refreshConnectivity();
  let stopped = false;
  return () => {
    if (stopped) return;
    stopped = true;
    unsubscribe?.();
    tracking = false;
  };
}

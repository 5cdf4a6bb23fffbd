import { useSyncExternalStore } from 'react';

import { sendHttp } from '@/native/http';
import { network } from '@/native/network';
import type { NetworkState } from '@/native/network/types';

import { BASE_URL } from './api/address';
import { hasAnsweredSince } from './api/apiRequest';

type ConnectivityListener = (online: boolean) => void;

/** Without a network the request fails at once; only one that leads nowhere takes this long. */
const PATIENCE_MS = 1_000;
const ASK_AGAIN_MS = 10_000;

/** For a network from which nobody has answered. A bad line is slow as well. */
const SEARCH = { patience: 3_000, times: 3, pause: 1_000, again: 2_000 };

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

function emit(next: boolean): void {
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

/** Whatever is answered will do. */
const reachesServer = (timeout: number): Promise<boolean> =>
  sendHttp({ method: 'GET', url: `${BASE_URL}/`, headers: {}, timeout }).then(
    () => true,
    () => false,
  );

let reports = 0;
let askAgain: ReturnType<typeof setTimeout> | undefined;
/** What the device has told last. */
let told: NetworkState = {};
/** Runs while nobody knows whether the device's network leads anywhere. */
let search: Promise<boolean> | undefined;
/** It led nowhere, and the server has been silent since. */
let isDead = false;

/**
 * A device without a network may reach a server all the same: one on the same computer, or by a way that it doesn't
 * count. So its "offline" is only believed when the server is silent, and the server is asked again from time to time.
 */
async function judge(state: NetworkState): Promise<void> {
  const report = ++reports;
  told = state;
  clearTimeout(askAgain);
  const hasNetwork = state.isConnected !== false && state.isInternetReachable !== false;
  if (hasNetwork && !search && !isDead) return emit(true);
  const isReached = await (search ?? reachesServer(isDead ? SEARCH.patience : PATIENCE_MS));
  if (report !== reports) return;
  isDead = hasNetwork && !isReached;
  emit(isReached);
  if (!tracking || (hasNetwork && isReached)) return;
  askAgain = setTimeout(() => void hear(told), isDead ? SEARCH.again : ASK_AGAIN_MS);
}

let judging = Promise.resolve();
const hear = (state: NetworkState): Promise<void> => (judging = judge(state));

/** Asks the device now. Gives what is known when it can't tell. */
export async function refreshConnectivity(): Promise<boolean> {
  const before = reports;
  try {
    const state = await network.get();
    // What the device has told by itself meanwhile is newer.
    if (before === reports) void hear(state);
    await judging;
  } catch {
    // What was known still holds.
  }
  return online;
}

async function lookForServer(): Promise<boolean> {
  const begunAt = Date.now();
  for (let left = SEARCH.times; left > 0; left -= 1) {
    if ((await reachesServer(SEARCH.patience)) || hasAnsweredSince(begunAt)) return true;
    if (left > 1) await new Promise((resolve) => setTimeout(resolve, SEARCH.pause));
  }
  return false;
}

/**
 * For whoever gets no answer although the device has a network: that may lead nowhere, as in a train, which no browser
 * tells. Answers whether another try is worthwhile. If not, the device counts as offline until the server answers.
 */
export function findServer(): Promise<boolean> {
  if (!tracking || !online) return Promise.resolve(false);
  if (!search) {
    search = lookForServer().finally(() => (search = undefined));
    void hear(told);
  }
  return search;
}

/** Follows the device's network until the given function is called. While it is followed, further calls do nothing. */
export function startConnectivityTracking(): () => void {
  if (tracking) return () => {};
  tracking = true;
  let unsubscribe: (() => void) | undefined;
  try {
    unsubscribe = network.subscribe((state) => void hear(state));
  } catch {
    // A device without a network monitor counts as online.
  }
  void refreshConnectivity();
  let stopped = false;
  return () => {
    if (stopped) return;
    stopped = true;
    unsubscribe?.();
    clearTimeout(askAgain);
    tracking = false;
  };
}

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
const SEARCH = { patienceMs: 3_000, times: 3, pauseMs: 1_000 };
/** A server that is down would hear from every phone at once: each waits longer from time to time. */
const AWAIT = { firstMs: 2_000, longestMs: 30_000 };

// Online until the device says otherwise: a wrong "offline" would keep requests back for nothing.
let online = true;
let tracking = false;
const listeners = new Set<ConnectivityListener>();

export const getIsOnline = (): boolean => online;

/**
 * The listener hears of changes, and of a server that answers again after a silence: what failed may be asked for once
 * more. Gives a function that removes it.
 */
export function subscribeConnectivity(listener: ConnectivityListener): () => void {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** For screens: draws them again when the device goes offline or comes back. */
export const useIsOnline = (): boolean => useSyncExternalStore(subscribeConnectivity, getIsOnline, getIsOnline);

function tell(next: boolean): void {
  for (const listener of [...listeners]) {
    try {
      listener(next);
    } catch (error) {
      console.warn('[connectivity] listener threw', error);
    }
  }
}

function emit(next: boolean): void {
  if (next === online) return;
  online = next;
  tell(next);
}

/** Whatever is answered will do. */
const reachesServer = (timeout = PATIENCE_MS): Promise<boolean> =>
  sendHttp({ method: 'GET', url: `${BASE_URL}/`, headers: {}, timeout }).then(
    () => true,
    () => false,
  );

let reports = 0;
let askAgain: ReturnType<typeof setTimeout> | undefined;

/**
 * A device without a network may reach a server all the same: one on the same computer, or by a way that it doesn't
 * count. So its "offline" is only believed when the server is silent, and the server is asked again from time to time.
 */
async function judge(state: NetworkState): Promise<void> {
  const report = ++reports;
  clearTimeout(askAgain);
  if (state.isConnected !== false && state.isInternetReachable !== false) return emit(true);
  const isReached = await reachesServer();
  if (report !== reports) return;
  emit(isReached);
  if (tracking) askAgain = setTimeout(() => void hear(state), ASK_AGAIN_MS);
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

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Is there from the first doubt until the server answers. */
let search: Promise<boolean> | undefined;

/**
 * For whoever gets no answer although the device has a network: that may lead nowhere, as in a train, which no browser
 * tells. Answers within moments whether another try is worthwhile. If not, listeners hear when the server is back.
 */
export function findServer(): Promise<boolean> {
  if (!tracking || !online) return Promise.resolve(false);
  return (search ??= lookForServer());
}

async function lookForServer(): Promise<boolean> {
  const begunAt = Date.now();
  const isThere = async () => (await reachesServer(SEARCH.patienceMs)) || hasAnsweredSince(begunAt);
  const awaitReturn = async () => {
    // The device's own word counts for more.
    let pauseMs = AWAIT.firstMs;
    while (tracking && online && !(await isThere())) {
      await wait(pauseMs);
      pauseMs = Math.min(1.5 * pauseMs, AWAIT.longestMs);
    }
    search = undefined;
    if (tracking && online) tell(true);
  };

  for (let looks = 1; !(await isThere()); looks += 1) {
    if (looks === SEARCH.times) {
      void wait(SEARCH.pauseMs).then(awaitReturn);
      return false;
    }
    await wait(SEARCH.pauseMs);
  }
  search = undefined;
  return true;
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

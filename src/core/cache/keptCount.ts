import type { StoreApi } from 'zustand';

import { cacheKeyForRequest, CACHE_TTL } from './jsonCache';
import { keep } from './readThrough';

type Counting = Pick<StoreApi<{ unreadCount: number }>, 'subscribe' | 'getInitialState'>;

/**
 * Keeps what a badge shows as the answer of `path`, whoever has changed it: so the next start shows it again, also
 * without reception.
 */
export function keepUnreadCount(store: Counting, path: string): void {
  store.subscribe((state, before) => {
    // The viewer has left; nobody has read anything.
    if (state === store.getInitialState() || state.unreadCount === before.unreadCount) return;
    keep(cacheKeyForRequest(path), { count: state.unreadCount }, CACHE_TTL.day);
  });
}

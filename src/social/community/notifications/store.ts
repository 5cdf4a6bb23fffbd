import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keepUnreadCount } from '@/core/cache/keptCount';
import { readKept, readThrough } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { idOf, loadNextPage, pageOf, withFirstPage, withNextPage } from '@/core/edits/growingList';
import { read } from '@/core/api/fields';
import { logFailure } from '@/core/logFailure';
import { onActionDone } from '@/core/queue/state';

import { noNotifications, type NotificationList } from './list';
import { PATH, queueMark, queueMarkOfAll } from './marks';
import { normalizeNotification, type NotificationItem } from './records';

interface NotificationState {
  items: readonly NotificationItem[];
  unreadCount: number;
  nextPage: string | null;
  /** Some answer has come, if only as the device keeps it. Until then nobody knows that there is nothing. */
  isKnown: boolean;
  /** Nothing is there yet, and the first answer is on its way or about to be asked for. */
  loading: boolean;
  refreshing: boolean;
  loadingMore: boolean;
  hasFailedMore: boolean;
}

/** None of them rejects: what fails is left out, and the list stays. */
interface NotificationActions {
  loadNotifications(pageSize?: number): Promise<void>;
  /** For the few newest ones beside other things. What was loaded below them stays. */
  loadPreview(): Promise<void>;
  loadMore(): Promise<void>;
  loadUnreadCount(): Promise<void>;
  markRead(id: string): Promise<void>;
  markAllRead(): Promise<void>;
}

const UNREAD_COUNT = `${PATH}unread-count/`;
const PAGE_SIZE = 20;
export const PREVIEW_SIZE = 5;

/** What the device kept makes way for the server's word. */
const withNewest = (list: NotificationList, answer: unknown, source: 'device' | 'server'): NotificationList => ({
  ...withFirstPage(
    list.source === 'server' ? list : { ...list, items: [] },
    pageOf(answer, normalizeNotification),
    idOf,
  ),
  source,
});

/** What the server tells the viewer. */
export const useNotificationStore = createAccountStore<NotificationState, NotificationActions>(
  {
    items: [],
    unreadCount: 0,
    nextPage: null,
    isKnown: false,
    loading: true,
    refreshing: false,
    loadingMore: false,
    hasFailedMore: false,
  },
  ({ get, set, isCurrent }) => {
    let shown = noNotifications;
    const display = (list: NotificationList) => {
      shown = list;
      const { items, next: nextPage, isLoadingMore: loadingMore, hasFailedMore, unreadCount, source } = list;
      set({ items, nextPage, loadingMore, hasFailedMore, unreadCount, isKnown: source !== 'none' });
    };
    const copy = createEditedCopy(noNotifications, display, { isCurrent, actions: [queueMark, queueMarkOfAll] });
    const change = (changed: (list: NotificationList) => NotificationList) => {
      copy.update(changed);
      copy.show();
    };

    const keyOf = (pageSize: number) => cacheKeyForRequest(PATH, { page_size: pageSize });

    /** The profile and the list of all keep a page each. Without reception either will do. */
    const showOtherPage = async (pageSize: number) => {
      const other = await readKept<unknown>(keyOf(pageSize === PAGE_SIZE ? PREVIEW_SIZE : PAGE_SIZE));
      if (!other || !isCurrent() || shown.source !== 'none') return;
      change((list) => withNewest(list, other.value, 'device'));
    };

    const readFirstPage = async (pageSize: number) => {
      const params = { page_size: pageSize };
      const key = keyOf(pageSize);
      await readThrough<unknown>({
        key,
        ttlMs: CACHE_TTL.short,
        fetcher: () => {
          const ask = async () => (await client.get<unknown>(PATH, { params })).data;
          return copy.read({ name: key, ask }, (list, page) => withNewest(list, page, 'server'));
        },
        onData: (page, { fromCache }) => {
          // The device keeps one answer for each size of page. Any of them may be older than what is shown.
          if (fromCache && shown.source !== 'none') return;
          if (fromCache) copy.update((list) => withNewest(list, page, 'device'));
          copy.show();
        },
      });
    };

    const loadUnreadCount = async () => {
      const accept = (list: NotificationList, answer: unknown) => ({
        ...list,
        unreadCount: read(answer).number('count'),
      });
      try {
        await copy.load({ path: UNREAD_COUNT, ttlMs: CACHE_TTL.day }, accept);
      } catch (error) {
        logFailure('Failed to load notification count', error);
      }
    };

    return {
      async loadNotifications(pageSize = PAGE_SIZE) {
        const isEmpty = get().items.length === 0;
        set({ loading: isEmpty, refreshing: !isEmpty });
        try {
          await readFirstPage(pageSize);
          void loadUnreadCount();
        } catch (error) {
          logFailure('Failed to load notifications', error);
        }
        if (shown.source === 'none') await showOtherPage(pageSize);
        set({ loading: false, refreshing: false });
      },
      loadPreview: () => get().loadNotifications(PREVIEW_SIZE),

      loadMore: () =>
        loadNextPage({
          list: () => shown,
          show: (progress) => change((list) => ({ ...list, ...progress })),
          async load(address) {
            const ask = async () => (await client.get<unknown>(address)).data;
            await copy.read({ name: 'next page', ask }, (list, page) =>
              withNextPage(list, pageOf(page, normalizeNotification), address, idOf),
            );
            copy.show();
          },
          failure: 'Failed to load more notifications',
        }),

      loadUnreadCount,

      async markRead(id) {
        await queueMark({ id, time: new Date().toISOString() });
      },

      async markAllRead() {
        const ids = shown.items.filter(({ isRead }) => !isRead).map((item) => item.id);
        await queueMarkOfAll({ ids, time: new Date().toISOString() });
      },
    };
  },
);
keepUnreadCount(useNotificationStore, UNREAD_COUNT);

// The server's own count is over all pages.
onActionDone(({ kind }) => {
  if (kind === queueMark.kind) void useNotificationStore.getState().loadUnreadCount();
});

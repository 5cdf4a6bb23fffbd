import { extractNext, extractResults } from '@/core/api/paging';
import { reuseEqual } from '@/core/reuseEqual';

import { normalizeNotification, type NotificationItem } from './records';

/** The part of the viewer's notifications that is on the phone, newest first. */
export interface NotificationList {
  items: readonly NotificationItem[];
  /** The server's own count, over all pages. */
  unreadCount: number;
  /** The address of the next page; null after the last one. */
  nextPage: string | null;
  /** Whose word the items are: nobody's yet, the device's, or the server's. */
  source: 'none' | 'device' | 'server';
  /** Goes up when the list begins anew: a page that was asked for before doesn't belong to it. */
  beginning: number;
}

export const noNotifications: NotificationList = {
  items: [],
  unreadCount: 0,
  nextPage: null,
  source: 'none',
  beginning: 0,
};

const itemsOf = (page: unknown) => extractResults(page).map(normalizeNotification);

/**
 * Where the fresh page meets the list, what was loaded below it stays, so that nobody loses their place. What the
 * device kept makes way for the server's word.
 */
export function withFirstPage(
  list: NotificationList,
  page: unknown,
  source: 'device' | 'server' = 'server',
): NotificationList {
  const items = itemsOf(page);
  const nextPage = extractNext(page);
  const ids = new Set(items.map(({ id }) => id));
  const joint = list.source === 'server' ? list.items.findLastIndex(({ id }) => ids.has(id)) : -1;
  const below = joint < 0 || nextPage === null ? [] : list.items.slice(joint + 1);
  return {
    ...list,
    items: reuseEqual(list.items, [...items, ...below]),
    nextPage: below.length > 0 ? list.nextPage : nextPage,
    source,
    beginning: joint < 0 ? list.beginning + 1 : list.beginning,
  };
}

/** New notifications push older ones onto the next page, which then brings some once more. */
export function withNextPage(list: NotificationList, page: unknown, beginning: number): NotificationList {
  if (list.beginning !== beginning) return list;
  const ids = new Set(list.items.map(({ id }) => id));
  const added = itemsOf(page).filter(({ id }) => !ids.has(id) && ids.add(id));
  return { ...list, items: [...list.items, ...added], nextPage: extractNext(page) };
}

const asRead = (item: NotificationItem, time: string): NotificationItem =>
  item.isRead ? item : { ...item, isRead: true, readAt: item.readAt ?? time };

export function withRead(list: NotificationList, id: string, time: string): NotificationList {
  const isNews = list.items.some((item) => item.id === id && !item.isRead);
  if (!isNews) return list;
  return {
    ...list,
    items: list.items.map((item) => (item.id === id ? asRead(item, time) : item)),
    unreadCount: Math.max(0, list.unreadCount - 1),
  };
}

export const withAllRead = (list: NotificationList, time: string): NotificationList => ({
  ...list,
  items: list.items.map((item) => asRead(item, time)),
  unreadCount: 0,
});

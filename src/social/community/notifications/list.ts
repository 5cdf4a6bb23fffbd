import { noItems, type GrowingList } from '@/core/edits/growingList';

import type { NotificationItem } from './records';

/** The viewer's notifications, newest first. */
export interface NotificationList extends GrowingList<NotificationItem> {
  /** The server's own count, over all pages. */
  unreadCount: number;
  /** Whose word the items are: nobody's yet, the device's, or the server's. */
  source: 'none' | 'device' | 'server';
}

export const noNotifications: NotificationList = { ...noItems, unreadCount: 0, source: 'none' };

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

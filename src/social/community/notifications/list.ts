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

export function withRead(list: NotificationList, ids: readonly string[], time: string): NotificationList {
  const isNews = (item: NotificationItem) => !item.isRead && ids.includes(item.id);
  const count = list.items.filter(isNews).length;
  if (count === 0) return list;
  return {
    ...list,
    items: list.items.map((item) => (isNews(item) ? { ...item, isRead: true, readAt: item.readAt ?? time } : item)),
    unreadCount: Math.max(0, list.unreadCount - count),
  };
}

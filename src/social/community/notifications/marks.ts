import { isRefusedWith } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { logFailure } from '@/core/logFailure';
import { defineAction } from '@/core/queue/defineAction';

import { withRead, type NotificationList } from './list';
import { normalizeNotification, type NotificationItem } from './records';

export const PATH = '/api/notifications/';

interface Marks {
  /** Those that were shown as unread. */
  ids: readonly string[];
  /** When they were read, ISO 8601. */
  time: string;
}

const logged = (failure: string) => (error: unknown) => {
  logFailure(failure, error);
  throw error;
};

/** Null for one that is gone. */
const markOne = async (id: string): Promise<NotificationItem | null> => {
  try {
    return normalizeNotification((await client.post<unknown>(`${PATH}${encodeURIComponent(id)}/read/`)).data);
  } catch (error) {
    if (isRefusedWith(error, 404)) return null;
    throw error;
  }
};

// In the queue, since people read in passing: the page may be gone before a slow server has answered.

export const queueMark = defineAction<{ id: string; time: string }, NotificationList, NotificationItem | null>(
  'notification.read',
  {
    strategy: 'replace',
    dedupeKey: ({ id }) => `notification.read:${id}`,
    send: ({ id }) => markOne(id).catch(logged('Failed to mark notification read')),
    change: (list, { id, time }) => withRead(list, [id], time),
    reconcile(list, updated, { id, time }) {
      const marked = withRead(list, [id], time);
      return { ...marked, items: marked.items.map((item) => (item.id === updated?.id ? updated : item)) };
    },
  },
);

/** Later there may be others, which nobody has seen. */
const ALL_FOR_MS = 60_000;

export const queueMarkOfAll = defineAction<Marks, NotificationList>('notification.readAll', {
  async send({ ids, time }) {
    const isLate = Math.abs(Date.now() - Date.parse(time)) > ALL_FOR_MS;
    const sending = isLate ? Promise.all(ids.map(markOne)) : client.post(`${PATH}mark-all-read/`);
    await sending.catch(logged('Failed to mark all notifications read'));
  },
  change(list, { ids, time }) {
    const { items } = withRead(list, ids, time);
    return { ...list, items, unreadCount: items.filter(({ isRead }) => !isRead).length };
  },
});

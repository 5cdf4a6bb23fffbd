/*
 * Holds the viewer's unread count, asked of the server on demand. An answer without a count gives
 * 0; a failed request is logged and leaves the last count standing, so callers need no catch of
 * their own.
 */
import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/client';
import { logFailure } from '@/core/logFailure';

interface NotificationState {
  unreadCount: number;
}

interface NotificationActions {
  /** Never rejects. */
  loadUnreadCount(): Promise<void>;
  reset(): void;
}

const initial: NotificationState = { unreadCount: 0 };

export const useNotificationStore = createAccountStore<NotificationState, NotificationActions>(initial, ({ set }) => ({
  loadUnreadCount: async () => {
    try {
      const { data } = await client.get<{ count?: number }>('/api/notifications/unread-count/');
      set({ unreadCount: data.count ?? 0 });
    } catch (error) {
      logFailure('Failed to load notification count', error);
    }
  },
  reset: () => set(initial),
}));

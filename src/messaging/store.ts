import { createAccountStore } from '@/core/accountStore';
import { client, isEndedBySession } from '@/core/client';
import { logFailure } from '@/core/logFailure';

interface MessageState {
  /** Over all conversations. */
  unreadCount: number;
  /** The conversation on screen. */
  activeConversationId: string | null;
}

interface MessageActions {
  /** Never rejects. */
  loadUnreadCount(): Promise<void>;
  /** Never rejects. */
  markRead(conversationId: string): Promise<void>;
  reset(): void;
}

const initial: MessageState = { unreadCount: 0, activeConversationId: null };

export const useMessageStore = createAccountStore<MessageState, MessageActions>(initial, ({ get, set, isCurrent }) => ({
  loadUnreadCount: async () => {
    try {
      const { data } = await client.get<{ count?: number }>('/api/messages/unread-count/');
      set({ unreadCount: data.count ?? 0 });
    } catch (error) {
      logFailure('Failed to load message unread count', error);
    }
  },
  markRead: async (conversationId) => {
    try {
      const path = `/api/messages/conversations/${encodeURIComponent(conversationId)}/read/`;
      const { data } = await client.post<{ totalUnreadCount?: number }>(path);
      set((store) => ({ unreadCount: data.totalUnreadCount ?? store.unreadCount }));
    } catch (error) {
      if (!isCurrent() || isEndedBySession(error)) return;
      console.error('Failed to mark conversation read', error);
      await get().loadUnreadCount();
    }
  },
  reset: () => set(initial),
}));

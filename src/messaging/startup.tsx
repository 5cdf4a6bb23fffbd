import { conversations, tabBadges } from '@/shell/registry';

import { useMessageStore } from './store';

tabBadges.add({
  tab: 'messages',
  useCount: () => useMessageStore((store) => store.unreadCount),
  refresh: () => useMessageStore.getState().loadUnreadCount(),
});

conversations.add({
  activeId: () => useMessageStore.getState().activeConversationId,
  markRead: (id) => void useMessageStore.getState().markRead(id),
});

import { banners, companions, conversations, tabBadges, type CompanionProps } from '@/shell/registry';

import { DeviceLinkReviewBanner } from './deviceLinks/widgets/DeviceLinkReviewBanner';
import { useMessageRealtime } from './realtime/useMessageRealtime';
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

companions.add(function MessageRealtime(session: CompanionProps) {
  useMessageRealtime(session);
  return null;
});
banners.add({ place: 'over', Banner: DeviceLinkReviewBanner });

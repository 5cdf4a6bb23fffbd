import { banners, companions, conversations, tabBadges, type CompanionProps } from '@/shell/registry';

import { useWatchDeviceLinks } from './deviceLinks/useWatchDeviceLinks';
import { DeviceLinkReviewBanner } from './deviceLinks/widgets/DeviceLinkReviewBanner';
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

companions.add(function DeviceLinkWatch({ isAuthLoading, isLoggedIn, viewerUserId }: CompanionProps) {
  useWatchDeviceLinks(isLoggedIn && !isAuthLoading ? viewerUserId : null);
  return null;
});
banners.add({ place: 'over', Banner: DeviceLinkReviewBanner });

import { tabBadges } from '@/shell/registry';

import './profiles/followAction';
import { useNotificationStore } from './notificationStore';

tabBadges.add({
  tab: 'profile',
  useCount: () => useNotificationStore((store) => store.unreadCount),
  refresh: () => useNotificationStore.getState().loadUnreadCount(),
});

import { tabBadges } from '@/shell/registry';

import './profiles/followAction';
import { useNotificationStore } from './notifications/store';

tabBadges.add({
  tab: 'profile',
  useCount: () => useNotificationStore((store) => store.unreadCount),
  refresh: () => useNotificationStore.getState().loadUnreadCount(),
});

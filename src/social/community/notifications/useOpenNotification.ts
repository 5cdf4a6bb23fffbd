import { useCallback } from 'react';
import { useRouter, type Href } from 'expo-router';

import type { NotificationItem } from './records';
import { useNotificationStore } from './store';
import { notificationTargetRoute } from './targetRoute';

/**
 * What a tap on a notification does: it opens what the notification speaks of, or `otherwise` where it leads nowhere.
 * Nobody waits for the server to have marked it read.
 */
export function useOpenNotification(otherwise?: string): (notification: NotificationItem) => void {
  const router = useRouter();
  const markRead = useNotificationStore((store) => store.markRead);
  return useCallback(
    (notification) => {
      if (!notification.isRead) void markRead(notification.id);
      const route = notificationTargetRoute(notification) ?? otherwise;
      if (route) router.push(route as Href);
    },
    [router, markRead, otherwise],
  );
}

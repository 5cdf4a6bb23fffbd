import type { RequestNotificationPermission } from './types';

export const requestNotificationPermission = (async () => {
  // Some browsers have no notifications, and private windows refuse the question.
  if ('Notification' in window) await Notification.requestPermission().catch(() => {});
}) satisfies RequestNotificationPermission;

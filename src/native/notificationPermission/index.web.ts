import type { AwaitNotificationPermission, RequestNotificationPermission } from './types';

export const requestNotificationPermission = (async () => {
  // Some browsers have no notifications, and private windows refuse the question.
  if (!('Notification' in window)) return false;
  return (await Notification.requestPermission().catch(() => 'denied')) === 'granted';
}) satisfies RequestNotificationPermission;

export const awaitNotificationPermission = ((goodMoment) => {
  if (!('Notification' in window)) return Promise.resolve(false);
  if (Notification.permission === 'granted') return Promise.resolve(true);
  return new Promise((resolve) => {
    const goOn = (isAllowed: boolean) => {
      if (isAllowed) resolve(true);
    };
    if (Notification.permission === 'default') void goodMoment.then(requestNotificationPermission).then(goOn);
    // Another part of the app may ask as well, and whoever says no may think better of it in the browser's settings.
    navigator.permissions.query({ name: 'notifications' }).then(
      (status) => (status.onchange = () => goOn(status.state === 'granted')),
      () => {},
    );
  });
}) satisfies AwaitNotificationPermission;

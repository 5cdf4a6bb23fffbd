import * as Notifications from 'expo-notifications';
import { defineTask } from 'expo-task-manager';

import { lifecycle } from '../lifecycle';
import type { PushMessage, PushService } from './types';

const TASK = 'push-in-background';

// In front, the app decides for itself what it shows.
const nothing = { shouldShowBanner: false, shouldShowList: false, shouldPlaySound: false, shouldSetBadge: false };
Notifications.setNotificationHandler({ handleNotification: async () => nothing });

/** What Firebase brought. Null for notifications that came from elsewhere. */
function read({ request: { trigger, content } }: Notifications.Notification): PushMessage | null {
  if (!trigger || !('remoteMessage' in trigger) || !trigger.remoteMessage) return null;
  const { messageId, data, notification } = trigger.remoteMessage;
  const { title, body } = content;
  return {
    messageId: messageId ?? undefined,
    data,
    notification: notification ? { title: title ?? undefined, body: body ?? undefined } : undefined,
  };
}

const handTo = (listener: (message: PushMessage) => void) => (notification: Notifications.Notification) => {
  const message = read(notification);
  if (message) listener(message);
};

/** A build without google-services.json has nobody to ask. Other failures pass. */
const withoutFirebase = (error: Error) => {
  if (!/Firebase Messaging instance/.test(error.message)) throw error;
  return null;
};

const ending = (subscription: { remove(): void }) => () => subscription.remove();

export const pushService = {
  async getToken(server) {
    const token = await Notifications.getDevicePushTokenAsync().catch(withoutFirebase);
    return token?.data ?? null;
  },
  async deleteToken() {
    await Notifications.unregisterForNotificationsAsync().catch(withoutFirebase);
  },
  onTokenRefresh: (listener) => ending(Notifications.addPushTokenListener(({ data }) => listener(data))),
  onMessage: (listener) => ending(Notifications.addNotificationReceivedListener(handTo(listener))),
  handleInBackground(handle) {
    defineTask<Notifications.NotificationTaskPayload>(TASK, async ({ data: message }) => {
      // Presses come by `onOpened`, and what arrives in front by `onMessage`.
      if ('actionIdentifier' in message || lifecycle.current() === 'active') return;
      const { dataString, ...data } = message.data;
      await handle({ data: dataString ? JSON.parse(dataString) : data });
    });
    Notifications.registerTaskAsync(TASK).catch((error: unknown) => console.warn('[push] Nothing arrives', error));
  },
  onOpened: (listener) =>
    ending(Notifications.addNotificationResponseReceivedListener(({ notification }) => handTo(listener)(notification))),
  async takeInitial() {
    const response = Notifications.getLastNotificationResponse();
    Notifications.clearLastNotificationResponse();
    return response ? read(response.notification) : null;
  },
} satisfies PushService;

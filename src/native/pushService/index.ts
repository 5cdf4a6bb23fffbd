import * as Notifications from 'expo-notifications';
import { defineTask } from 'expo-task-manager';

import { keyValue } from '../keyValue';
import { lifecycle } from '../lifecycle';
import type { PushMessage, PushService } from './types';

const TASK = 'push-in-background';
const OPENED = '@openedPushes';
const MOST_OPENED = 20;

// In front, the app decides for itself what it shows.
const nothing = { shouldShowBanner: false, shouldShowList: false, shouldPlaySound: false, shouldSetBadge: false };
Notifications.setNotificationHandler({ handleNotification: async () => nothing });

/** What Firebase brought to an app in front. Null for notifications that came from elsewhere. */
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

/** Of one that Firebase has shown by itself, the press brings only its data. */
function readPressed({ notification: { request } }: Notifications.NotificationResponse): PushMessage | null {
  const { identifier, trigger, content } = request;
  if (!trigger || !('type' in trigger) || trigger.type !== 'push') return null;
  return { messageId: identifier || undefined, data: content.data ?? {} };
}

/** Android names the push that first opened the app's window again each time the window is made anew, days later too. */
async function openOnce(response: Notifications.NotificationResponse): Promise<PushMessage | null> {
  const pressed = readPressed(response);
  if (!pressed?.messageId) return pressed;
  try {
    const opened = JSON.parse((await keyValue.getItem(OPENED)) ?? '[]') as string[];
    if (opened.includes(pressed.messageId)) return null;
    await keyValue.setItem(OPENED, JSON.stringify([...opened, pressed.messageId].slice(-MOST_OPENED)));
  } catch {
    // Better twice than not at all.
  }
  return pressed;
}

/** Senders who write to Expo's own service put everything into one text. */
function unpack({ dataString, ...data }: Record<string, unknown>): Record<string, unknown> {
  try {
    const packed: unknown = JSON.parse(String(dataString));
    return packed && typeof packed === 'object' ? (packed as Record<string, unknown>) : data;
  } catch {
    return data;
  }
}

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
  onMessage: (listener) =>
    ending(
      Notifications.addNotificationReceivedListener((notification) => {
        const message = read(notification);
        if (message) listener(message);
      }),
    ),
  handleInBackground(handle) {
    defineTask<Notifications.NotificationTaskPayload>(TASK, async ({ data: message }) => {
      // Presses come by `onOpened`, and what arrives in front by `onMessage`.
      if ('actionIdentifier' in message || lifecycle.current() === 'active') return;
      await handle({ data: unpack(message.data) });
    });
    Notifications.registerTaskAsync(TASK).catch((error: unknown) => console.warn('[push] Nothing arrives', error));
  },
  onOpened: (listener) =>
    ending(
      Notifications.addNotificationResponseReceivedListener(async (response) => {
        // Otherwise it would count as the one that has started the app, for whoever signs in next.
        Notifications.clearLastNotificationResponse();
        const message = await openOnce(response);
        if (message) listener(message);
      }),
    ),
  async takeInitial() {
    const response = Notifications.getLastNotificationResponse();
    Notifications.clearLastNotificationResponse();
    return response ? openOnce(response) : null;
  },
} satisfies PushService;

import { listenToTouches, showNotification, takeMissedPress } from '../browserNotifications';
import { secureStore } from '../secureStore';
import { keepLine } from './line';
import type { PushMessage, PushService } from './types';

// Browsers have push services of their own, but those need a server that the whole internet reaches. Here the server
// keeps a line to each tab: one that is hidden plays the app in the background.

const TOKEN = 'pushToken';
/** All tabs are one installation. */
const alone = <Result>(work: () => Promise<Result>): Promise<Result> => navigator.locks.request('push-token', work);

type Listener = (message: PushMessage) => void;
const listeners = new Set<Listener>();
let handle: ((message: PushMessage) => Promise<void>) | undefined;
let endLine = () => {};

async function hearInBackground(message: PushMessage): Promise<void> {
  await handle?.(message);
  const { notification, messageId = crypto.randomUUID(), data } = message;
  if (!notification) return;
  await showNotification(notification.title || document.title, {
    body: notification.body,
    tag: messageId,
    data: { shownBy: 'pushService', id: messageId, data },
  });
}

function hear(message: unknown): void {
  const heard = message as PushMessage;
  if (document.visibilityState === 'visible') for (const listener of [...listeners]) listener(heard);
  else hearInBackground(heard).catch((error: unknown) => console.warn('[push] A message could not be shown.', error));
}

async function findOrMakeToken(): Promise<string> {
  const known = await secureStore.get(TOKEN);
  if (known) return known;
  const made = Array.from(crypto.getRandomValues(new Uint8Array(32)), (byte) => byte.toString(16).padStart(2, '0'));
  await secureStore.set(TOKEN, made.join(''));
  return made.join('');
}

export const pushService = {
  async getToken(server) {
    const token = await alone(findOrMakeToken);
    endLine();
    endLine = keepLine(`${server.replace(/^http/i, 'ws')}/ws/push/?token=${token}`, hear);
    return token;
  },
  async deleteToken() {
    endLine();
    await alone(() => secureStore.delete(TOKEN));
  },
  // It only changes when it was deleted, and then somebody asks for the new one.
  onTokenRefresh: () => () => {},
  onMessage(listener) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
  handleInBackground(handler) {
    handle = handler;
  },
  onOpened: (listener) =>
    listenToTouches('pushService', ({ type, notification: { id, data } }) => {
      if (type === 'pressed') listener({ messageId: id, data });
    }),
  async takeInitial() {
    const pressed = takeMissedPress('pushService');
    return pressed && { messageId: pressed.id, data: pressed.data };
  },
} satisfies PushService;

// Takes the facility's place in all unit tests.
import type { LocalNotification, LocalNotifications, NotificationEvent, ShownNotification } from './types';

/** What the phone shows, by id. */
export const shownNotifications = new Map<string, LocalNotification>();

const listeners = new Set<(event: NotificationEvent) => void>();
let handle: ((event: NotificationEvent) => Promise<void>) | undefined;
let count = 0;

const shown = (id: string): ShownNotification => {
  const { data, group } = shownNotifications.get(id)!;
  return { id, data, group };
};

function touch(type: NotificationEvent['type'], id: string): NotificationEvent {
  const event = { type, notification: shown(id) };
  shownNotifications.delete(id);
  return event;
}

/** What the person does with a notification that shows, and what the phone says. */
export const playedNotifications = {
  /** Set it to make every display reject with it. */
  failure: undefined as Error | undefined,
  initial: null as ShownNotification | null,
  touchInFront(type: NotificationEvent['type'], id: string) {
    const event = touch(type, id);
    for (const listener of [...listeners]) listener(event);
  },
  touchInBackground: async (type: NotificationEvent['type'], id: string) => handle?.(touch(type, id)),
};

export const localNotifications = {
  async createChannel() {},
  async display(notification) {
    if (playedNotifications.failure) throw playedNotifications.failure;
    shownNotifications.set(notification.id ?? `new ${++count}`, notification);
  },
  async cancel(id) {
    shownNotifications.delete(id);
  },
  async cancelAll() {
    shownNotifications.clear();
  },
  listDisplayed: async () => [...shownNotifications.keys()].map(shown),
  onEvent(listener) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
  handleInBackground(handler) {
    handle = handler;
  },
  async takeInitial() {
    const { initial } = playedNotifications;
    playedNotifications.initial = null;
    return initial;
  },
} satisfies LocalNotifications;

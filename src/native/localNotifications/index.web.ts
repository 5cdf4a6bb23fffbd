import { listenToTouches, showNotification, shownNotifications, takeMissedPress } from '../browserNotifications';
import type { CarriedData } from '../browserNotifications';
import type { ConversationLine, LocalNotifications } from './types';

/** Most systems cut a notification off after so many. */
const MOST_LINES = 4;

function looksOf(conversation: readonly ConversationLine[]) {
  const last = conversation.at(-1);
  const lines = conversation.slice(-MOST_LINES).map(({ text }) => text);
  return { title: last?.senderName, body: lines.join('\n'), icon: last?.avatarUrl };
}

const carriedBy = (shown: Notification) => shown.data as CarriedData;

export const localNotifications = {
  // A browser has one channel for each site, and its own sound.
  createChannel: async () => {},
  async display({ id = crypto.randomUUID(), title, body, conversation, data, group, isSummary }) {
    // It also puts the notifications of a site together by itself.
    if (isSummary) return;
    const looks = conversation ? looksOf(conversation) : { title, body };
    const { title: shownTitle = '', ...options } = looks;
    // TypeScript doesn't know `renotify` yet: also what replaces another one makes itself heard.
    const again = { renotify: true } as NotificationOptions;
    await showNotification(shownTitle, { ...options, ...again, tag: id, data: { shownBy: 'app', id, data, group } });
  },
  async cancel(id) {
    for (const shown of await shownNotifications(id)) shown.close();
  },
  async cancelAll() {
    for (const shown of await shownNotifications()) shown.close();
  },
  async listDisplayed() {
    return (await shownNotifications()).map(carriedBy);
  },
  onEvent: (listener) => listenToTouches('app', listener),
  // As long as a tab is open, hidden or not, it hears of everything as if it were in front.
  handleInBackground: () => {},
  takeInitial: async () => takeMissedPress('app'),
} satisfies LocalNotifications;

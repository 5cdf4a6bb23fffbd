import {
  AndroidStyle,
  EventType,
  type AndroidMessagingStyle,
  type Event,
  type Notification,
} from 'react-native-notify-kit';

import { asMarkup, SMALL_ICON } from '../notifyKit';
import type { ConversationLine, LocalNotification, NotificationEvent, ShownNotification } from './types';

const conversationStyle = (lines: readonly ConversationLine[]): AndroidMessagingStyle => ({
  type: AndroidStyle.MESSAGING,
  person: { name: 'You' },
  messages: lines.map(({ text, timestamp, senderName, avatarUrl }) => ({
    text: asMarkup(text),
    timestamp,
    person: { name: senderName, ...(avatarUrl && { icon: avatarUrl }) },
  })),
});

/** The library refuses what is undefined, and in `data` also null and booleans: ours travel as one text. */
export function toLibrary(notification: LocalNotification): Notification {
  const { id, title, body, conversation, data, channelId, group, isSummary } = notification;
  return {
    ...(id && { id }),
    ...(title && { title: asMarkup(title) }),
    ...(body && { body: asMarkup(body) }),
    data: { json: JSON.stringify(data) },
    android: {
      channelId,
      smallIcon: SMALL_ICON,
      ...(group && { groupId: group }),
      ...(isSummary && { groupSummary: true, onlyAlertOnce: true }),
      ...(conversation && { style: conversationStyle(conversation) }),
    },
  };
}

export const fromLibrary = ({ id = '', data, android }: Notification): ShownNotification => ({
  id,
  // What the push service has shown carries its data as it came.
  data: typeof data?.json === 'string' ? JSON.parse(data.json) : (data ?? {}),
  group: android?.groupId,
});

/** The library also tells of those that say nothing but that the app is at work. */
export const isOfApp = (notification: Notification): boolean => typeof notification.data?.json === 'string';

/** Nothing for what the app doesn't need to hear of. */
export function readEvent({ type, detail: { notification } }: Event): NotificationEvent | undefined {
  if (!notification || !isOfApp(notification)) return undefined;
  if (type === EventType.PRESS) return { type: 'pressed', notification: fromLibrary(notification) };
  if (type === EventType.DISMISSED) return { type: 'dismissed', notification: fromLibrary(notification) };
  return undefined;
}

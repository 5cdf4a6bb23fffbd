/*
 * Sends notifications through `toLibrary` and the library's real validator, then reads the result
 * back with `fromLibrary`. The other cases pin down how text is escaped and which events
 * `readEvent` lets through.
 */
import { EventType } from 'react-native-notify-kit';

import { fromLibrary, readEvent, toLibrary } from './toLibrary';
import type { LocalNotification } from './types';

// The library's own: it refuses a notification as a whole for one field that it doesn't like.
const { default: validate } = jest.requireActual('react-native-notify-kit/dist/validators/validateNotification');

/**
 * The boolean and the null matter: the library takes neither as a value in `data`, so they come
 * back only if they have travelled inside the JSON text.
 */
const data = { type: 'message', conversationId: 'a', isMuted: false, replyTo: null };

test.each<[string, LocalNotification]>([
  ['a plain one', { title: 'Trenix', body: '', data, channelId: 'social' }],
  ['the summary of a group', { id: 's', title: 'New', data, channelId: 'm', group: 'messages', isSummary: true }],
  [
    'a conversation',
    {
      id: 'messages-a',
      data,
      channelId: 'm',
      group: 'messages',
      conversation: [
        { text: 'Hi', timestamp: 1, senderName: 'Ben' },
        { text: 'There?', timestamp: 2, senderName: 'Ben', avatarUrl: 'https://a.test/b.jpg' },
      ],
    },
  ],
])('the phone takes %s, and gives back what it carries', (_, notification) => {
  // A field that the validator refuses makes it throw, and the case fails here. The reading back
  // then works on the validator's result, not on what we put in.
  const taken = validate(toLibrary(notification));
  expect(fromLibrary(taken)).toMatchObject({ data, group: notification.group });
  // `toLibrary` sets no `pressAction`, so this one is the validator's default: without it a press
  // wouldn't launch the app.
  expect(taken.android.pressAction).toMatchObject({ launchActivity: 'default' });
});

test('what people write arrives as they wrote it, though the library reads HTML', () => {
  const conversation = [{ text: 'I <3 legs & arms\n"really"', timestamp: 1, senderName: 'Ben & Ana' }];
  const { title, android } = toLibrary({ title: '5 < 6', conversation, data, channelId: 'm' });
  expect(title).toBe('5 &lt; 6');
  // The text goes through `asMarkup`, the sender's name doesn't: the ampersand is escaped in the
  // one and stays as it is in the other.
  expect(android!.style).toMatchObject({
    messages: [{ text: 'I &lt;3 legs &amp; arms<br>"really"', person: { name: 'Ben & Ana' } }],
  });
});

test('of what happens to notifications, the app hears of presses and dismissals of its own', () => {
  const notification = toLibrary({ id: '7', data: { route: '/leagues' }, channelId: 'social' });
  const happens = (type: EventType, to = notification) => readEvent({ type, detail: { notification: to } });
  expect(happens(EventType.PRESS)).toMatchObject({ type: 'pressed', notification: { data: { route: '/leagues' } } });
  expect(happens(EventType.DISMISSED)).toMatchObject({ type: 'dismissed' });
  expect(happens(EventType.DELIVERED)).toBeUndefined();
  // It has no `json` text in its `data`, so `isOfApp` turns it away before the type of event is
  // looked at.
  expect(happens(EventType.PRESS, { id: 'a run' })).toBeUndefined();
});

/*
 * Checks that `takeInitial` gives a notification when the library reports a press action with it,
 * and null when the library still returns the same notification but no `pressAction`.
 */
import notifee from 'react-native-notify-kit';

import { localNotifications } from '.';
import { toLibrary } from './toLibrary';

test('a press opens its place once: not again when the phone makes the window anew', async () => {
  const notification = toLibrary({ id: '7', data: { route: '/leagues' }, channelId: 'social' });
  const ask = jest.spyOn(notifee, 'getInitialNotification');
  ask.mockResolvedValueOnce({ notification, pressAction: { id: 'default' } });
  expect(await localNotifications.takeInitial()).toMatchObject({ id: '7', data: { route: '/leagues' } });
  ask.mockResolvedValueOnce({ notification } as never);
  expect(await localNotifications.takeInitial()).toBeNull();
});

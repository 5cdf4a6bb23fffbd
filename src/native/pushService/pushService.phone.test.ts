import * as Notifications from 'expo-notifications';
import { defineTask } from 'expo-task-manager';
import { AppState } from 'react-native';

import { pushService } from '.';

jest.mock('expo-task-manager', () => ({ defineTask: jest.fn() }));

test('a push reaches the app in the background once, and neither presses nor what is in front do', async () => {
  const handle = jest.fn();
  pushService.handleInBackground(handle);
  const [, run] = (defineTask as jest.Mock).mock.lastCall as [string, (body: object) => Promise<void>];
  const push = { data: { data: { dataString: '{"type":"message"}' } } };

  AppState.currentState = 'active';
  await run(push);
  AppState.currentState = 'background';
  await run({ data: { actionIdentifier: 'pressed', notification: {} } });
  expect(handle).not.toHaveBeenCalled();
  await run(push);
  expect(handle).toHaveBeenCalledWith({ data: { type: 'message' } });
  await run({ data: { data: { dataString: 'Hello', type: 'message', body: 'Hello' } } });
  expect(handle).toHaveBeenLastCalledWith({ data: { type: 'message', body: 'Hello' } });
});

/** As the phone tells of a press on what Firebase has shown by itself. */
const pressOn = (messageId: string) => ({
  actionIdentifier: 'expo.modules.notifications.actions.DEFAULT',
  notification: {
    date: 0,
    request: {
      identifier: messageId,
      trigger: { type: 'push', channelId: null },
      content: { title: null, body: null, data: { type: 'follow', route: '/profile/ben' } },
    },
  },
});

test('a press on what the push service has shown leads to its place, and only once', async () => {
  const last = jest.spyOn(Notifications, 'getLastNotificationResponse');
  last.mockReturnValue(pressOn('m1') as never);
  const opened = { messageId: 'm1', data: { type: 'follow', route: '/profile/ben' } };
  expect(await pushService.takeInitial()).toEqual(opened);
  // The system has ended the app in the background, and makes its window anew.
  expect(await pushService.takeInitial()).toBeNull();

  const listen = jest.spyOn(Notifications, 'addNotificationResponseReceivedListener');
  const onOpened = jest.fn();
  pushService.onOpened(onOpened);
  const press = listen.mock.lastCall![0];
  await press(pressOn('m1') as never);
  expect(onOpened).not.toHaveBeenCalled();
  await press(pressOn('m2') as never);
  expect(onOpened).toHaveBeenCalledWith({ ...opened, messageId: 'm2' });
});

test('a build without Firebase has no token; a lost connection is another matter', async () => {
  const ask = jest.spyOn(Notifications, 'getDevicePushTokenAsync');
  ask.mockRejectedValueOnce(new Error('Unable to get Firebase Messaging instance. Did you configure it?'));
  expect(await pushService.getToken('')).toBeNull();
  ask.mockRejectedValueOnce(new Error('Fetching the token failed: SERVICE_NOT_AVAILABLE'));
  await expect(pushService.getToken('')).rejects.toThrow('SERVICE_NOT_AVAILABLE');
});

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
});

test('a build without Firebase has no token; a lost connection is another matter', async () => {
  const ask = jest.spyOn(Notifications, 'getDevicePushTokenAsync');
  ask.mockRejectedValueOnce(new Error('Unable to get Firebase Messaging instance. Did you configure it?'));
  expect(await pushService.getToken('')).toBeNull();
  ask.mockRejectedValueOnce(new Error('Fetching the token failed: SERVICE_NOT_AVAILABLE'));
  await expect(pushService.getToken('')).rejects.toThrow('SERVICE_NOT_AVAILABLE');
});

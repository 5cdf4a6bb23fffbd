/*
 * Plays a refusal on Android 14, then two returns to the app, with React Native's own modules
 * mocked.
 */
import { AppState, PermissionsAndroid, Platform } from 'react-native';

import { awaitNotificationPermission } from '.';

test('whoever refuses notifications and allows them later is heard without a restart', async () => {
  jest.replaceProperty(Platform, 'OS', 'android');
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(34);
  jest.spyOn(PermissionsAndroid, 'request').mockResolvedValue('denied');
  const check = jest.spyOn(PermissionsAndroid, 'check').mockResolvedValue(false);
  const subscribe = jest.spyOn(AppState, 'addEventListener');
  const allowed = jest.fn();
  void awaitNotificationPermission(Promise.resolve()).then(allowed);
  // Lets the refusal settle first: the listener that `comeBack` calls is added after it.
  await new Promise(setImmediate);

  const comeBack = async () => {
    subscribe.mock.lastCall![1]('active');
    await new Promise(setImmediate);
  };
  // The first return finds the permission still refused, so the promise must stay open.
  await comeBack();
  expect(allowed).not.toHaveBeenCalled();
  check.mockResolvedValue(true);
  await comeBack();
  expect(allowed).toHaveBeenCalledWith(true);
});

import { PermissionsAndroid, Platform } from 'react-native';

import { lifecycle } from '../lifecycle';
import type { AwaitNotificationPermission, RequestNotificationPermission } from './types';

/** Older versions of Android let every app show notifications. */
const FIRST_VERSION_THAT_ASKS = 33;

export const requestNotificationPermission = (async () => {
  if (Platform.OS !== 'android' || Platform.Version < FIRST_VERSION_THAT_ASKS) return true;
  try {
    const answer = await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.POST_NOTIFICATIONS!);
    return answer === PermissionsAndroid.RESULTS.GRANTED;
  } catch {
    return false;
  }
}) satisfies RequestNotificationPermission;

const isAllowed = () => PermissionsAndroid.check(PermissionsAndroid.PERMISSIONS.POST_NOTIFICATIONS!).catch(() => false);

export const awaitNotificationPermission = (async (goodMoment) => {
  if (await requestNotificationPermission()) return true;
  // Whoever says no may think better of it, in the phone's settings or when another part of the app asks.
  return new Promise((resolve) => {
    const stop = lifecycle.subscribe(async (state) => {
      if (state !== 'active' || !(await isAllowed())) return;
      stop();
      resolve(true);
    });
  });
}) satisfies AwaitNotificationPermission;

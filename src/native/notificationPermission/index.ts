import { PermissionsAndroid, Platform } from 'react-native';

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

export const awaitNotificationPermission = ((goodMoment) =>
  requestNotificationPermission()) satisfies AwaitNotificationPermission;

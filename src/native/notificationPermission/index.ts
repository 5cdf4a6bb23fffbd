import { PermissionsAndroid, Platform } from 'react-native';

import type { RequestNotificationPermission } from './types';

/** Older versions of Android let every app show notifications. */
const FIRST_VERSION_THAT_ASKS = 33;

export const requestNotificationPermission = (async () => {
  if (Platform.OS !== 'android' || Platform.Version < FIRST_VERSION_THAT_ASKS) return;
  await PermissionsAndroid.request(PermissionsAndroid.PERMISSIONS.POST_NOTIFICATIONS!).catch(() => {});
}) satisfies RequestNotificationPermission;

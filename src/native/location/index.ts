/*
 * Answers for permission, single fixes, watches and background tasks by way of Expo's location
 * library. Permissions are judged by `isEnough`, so that a coarse grant does for 'rough' and not
 * for 'exact'. Fixes reach the caller through `onFix`, either from a watch until its returned
 * function is called, or from a task, which has to be defined under the same name that it is
 * started with.
 */
import * as Location from 'expo-location';
import { defineTask } from 'expo-task-manager';
import { Linking, PermissionsAndroid } from 'react-native';

import type { Fix, LocationService, Precision } from './types';

const every = { timeInterval: 2000, distanceInterval: 0 };
const accuracies = { high: Location.Accuracy.High, best: Location.Accuracy.BestForNavigation };

/**
 * Without an `android` part, as on iOS, a grant is enough for 'exact' too, since undefined isn't
 * 'coarse'.
 */
const isEnough = ({ granted, android }: Location.LocationPermissionResponse, precision: Precision) =>
  granted && (precision === 'rough' || android?.accuracy !== 'coarse');

const requestPermission = async (precision: Precision) =>
  isEnough(await Location.requestForegroundPermissionsAsync(), precision);

/** Gives whether the phone has answered by itself: then only its settings help. */
async function isSilent(): Promise<boolean> {
  const { ACCESS_FINE_LOCATION: exact, ACCESS_COARSE_LOCATION: rough } = PermissionsAndroid.PERMISSIONS;
  // From Android 12 on, the exact place has to be asked for together with the rough one.
  const answers = await PermissionsAndroid.requestMultiple([exact!, rough!]);
  return answers[exact!] === PermissionsAndroid.RESULTS.NEVER_ASK_AGAIN;
}

export const location = {
  hasPermission: async (precision) => isEnough(await Location.getForegroundPermissionsAsync(), precision),
  requestPermission,
  async allow(precision) {
    const known = await Location.getForegroundPermissionsAsync();
    if (isEnough(known, precision)) return true;
    // What the phone tells of asking again is about the rough place only.
    if (!known.granted && known.canAskAgain) return requestPermission(precision);
    // Whoever is granted here has only the coarse place, so `isSilent` puts the question for the
    // exact one. After a plain 'denied' the person has just answered, and the settings stay
    // closed.
    if (!known.granted || (await isSilent())) await Linking.openSettings();
    // Read anew, because `isSilent` may have brought the grant. `openSettings` doesn't wait for a
    // choice, so after it this is mostly still the old state.
    return isEnough(await Location.getForegroundPermissionsAsync(), precision);
  },
  find: async () =>
    (await Location.getLastKnownPositionAsync()) ??
    (await Location.getCurrentPositionAsync({ accuracy: Location.Accuracy.Low })),
  async watch(accuracy, onFix) {
    const watch = await Location.watchPositionAsync({ ...every, accuracy: accuracies[accuracy] }, onFix);
    return () => watch.remove();
  },

  async isBackgroundAvailable() {
    if (await Location.isBackgroundLocationAvailableAsync()) return true;
    await Location.enableNetworkProviderAsync();
    return Location.isBackgroundLocationAvailableAsync();
  },
  defineTask(task, onFix) {
    defineTask<{ locations?: Fix[] } | undefined>(task, async ({ data, error }) => {
      // A failed delivery is passed over and the task goes on; a batch of fixes is handed on one
      // by one, in its order.
      if (!error) data?.locations?.forEach(onFix);
    });
  },
  startTask: (task, { title, body, color }) =>
    Location.startLocationUpdatesAsync(task, {
      ...every,
      accuracy: accuracies.best,
      showsBackgroundLocationIndicator: true,
      foregroundService: { notificationTitle: title, notificationBody: body, notificationColor: color },
    }),
  stopTask: (task) => Location.stopLocationUpdatesAsync(task),
} satisfies LocationService;

import * as Location from 'expo-location';
import { defineTask } from 'expo-task-manager';
import { Linking } from 'react-native';

import type { Fix, LocationService } from './types';

const every = { timeInterval: 2000, distanceInterval: 0 };
const accuracies = { high: Location.Accuracy.High, best: Location.Accuracy.BestForNavigation };

const requestPermission = async () => (await Location.requestForegroundPermissionsAsync()).granted;

export const location = {
  hasPermission: async () => (await Location.getForegroundPermissionsAsync()).granted,
  requestPermission,
  async allow() {
    const { granted, canAskAgain } = await Location.getForegroundPermissionsAsync();
    if (granted || canAskAgain) return granted || requestPermission();
    await Linking.openSettings();
    return false;
  },
  find: async () =>
    (await Location.getLastKnownPositionAsync()) ??
    (await Location.getCurrentPositionAsync({ accuracy: Location.Accuracy.Low })),
  async watch(accuracy, onFix) {
    const watch = await Location.watchPositionAsync({ ...every, accuracy: accuracies[accuracy] }, onFix);
    return () => watch.remove();
  },

  isBackgroundAvailable: () => Location.isBackgroundLocationAvailableAsync(),
  defineTask(task, onFix) {
    defineTask<{ locations?: Fix[] } | undefined>(task, async ({ data, error }) => {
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

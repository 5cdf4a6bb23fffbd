import AsyncStorage from '@react-native-async-storage/async-storage';

import type { KeyValueStore } from './types';

export const keyValue = {
  getItem: (key: string) => AsyncStorage.getItem(key),
  setItem: (key: string, value: string) => AsyncStorage.setItem(key, value),
  setItemAtOnce: (key: string, value: string) => void AsyncStorage.setItem(key, value).catch(() => {}),
  removeItem: (key: string) => AsyncStorage.removeItem(key),
  listNames: async (prefix: string) => (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(prefix)),
  removeItems: (keys: readonly string[]) => AsyncStorage.multiRemove([...keys]),
} satisfies KeyValueStore;

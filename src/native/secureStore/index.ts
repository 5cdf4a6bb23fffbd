import * as KeyStore from 'expo-secure-store';

import { keyStoreName } from './names';
import type { DeviceSecureStore } from './types';

export const secureStore = {
  get: (name: string) => KeyStore.getItemAsync(keyStoreName(name)),
  set: (name: string, value: string) => KeyStore.setItemAsync(keyStoreName(name), value),
  delete: (name: string) => KeyStore.deleteItemAsync(keyStoreName(name)),
  advice: () => null,
} satisfies DeviceSecureStore;

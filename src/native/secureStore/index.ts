import * as KeyStore from 'expo-secure-store';

import { keyStoreName } from './names';
import type { SecureStore } from './types';

export const secureStore = {
  get: (name: string) => KeyStore.getItemAsync(keyStoreName(name)),
  set: (name: string, value: string) => KeyStore.setItemAsync(keyStoreName(name), value),
  delete: (name: string) => KeyStore.deleteItemAsync(keyStoreName(name)),
} satisfies SecureStore;

// Takes the facility's place in all unit tests.
import type { DeviceSecureStore } from './types';

export const storedSecrets = new Map<string, string>();
/** Set one to make every read, or every write and deletion, reject with it. */
export const secureStoreFailure: { onRead?: Error; onWrite?: Error } = {};

export const secureStore = {
  async get(name: string) {
    if (secureStoreFailure.onRead) throw secureStoreFailure.onRead;
    return storedSecrets.get(name) ?? null;
  },
  async set(name: string, value: string) {
    if (secureStoreFailure.onWrite) throw secureStoreFailure.onWrite;
    storedSecrets.set(name, value);
  },
  async delete(name: string) {
    if (secureStoreFailure.onWrite) throw secureStoreFailure.onWrite;
    storedSecrets.delete(name);
  },
  advice: (): string | null => null,
} satisfies DeviceSecureStore;

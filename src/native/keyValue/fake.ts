// Takes the facility's place in all unit tests.
import type { KeyValueStore } from './types';

export const storedItems = new Map<string, string>();
/** Set one to make every read, or every write and removal, reject with it. */
export const keyValueFailure: { onRead?: Error; onWrite?: Error } = {};

export const keyValue = {
  async getItem(key: string) {
    if (keyValueFailure.onRead) throw keyValueFailure.onRead;
    return storedItems.get(key) ?? null;
  },
  async setItem(key: string, value: string) {
    if (keyValueFailure.onWrite) throw keyValueFailure.onWrite;
    storedItems.set(key, value);
  },
  setItemAtOnce(key: string, value: string) {
    if (!keyValueFailure.onWrite) storedItems.set(key, value);
  },
  async removeItem(key: string) {
    if (keyValueFailure.onWrite) throw keyValueFailure.onWrite;
    storedItems.delete(key);
  },
  async listNames(prefix: string) {
    if (keyValueFailure.onRead) throw keyValueFailure.onRead;
    return [...storedItems.keys()].filter((key) => key.startsWith(prefix));
  },
  async removeItems(keys: readonly string[]) {
    if (keyValueFailure.onWrite) throw keyValueFailure.onWrite;
    for (const key of keys) storedItems.delete(key);
  },
} satisfies KeyValueStore;

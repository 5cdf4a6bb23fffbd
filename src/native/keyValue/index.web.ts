import type { KeyValueStore } from './types';

// `localStorage` throws where the browser refuses storage or has no room left; being asynchronous, these reject instead.
export const keyValue = {
  getItem: async (key: string) => localStorage.getItem(key),
  setItem: async (key: string, value: string) => localStorage.setItem(key, value),
  removeItem: async (key: string) => localStorage.removeItem(key),
} satisfies KeyValueStore;

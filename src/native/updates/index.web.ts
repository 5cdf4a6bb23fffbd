import type { Updates } from './types';

/** A browser fetches the app anew by itself. */
export const updates: Updates = {
  isEnabled: false,
  isEmbeddedLaunch: true,
  updateId: null,
  createdAt: null,
  channel: null,
  runtimeVersion: null,
};
export { buildConfig } from './buildConfig';

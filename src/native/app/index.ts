/*
 * Hands out the app's versions and restarts it through Expo.
 */
import { reloadAppAsync } from 'expo';

import type { AppHost } from './types';
import { appVersion, runtimeVersion } from './versions';

export const appHost = {
  appVersion,
  runtimeVersion,
  reload: () => reloadAppAsync(),
} satisfies AppHost;

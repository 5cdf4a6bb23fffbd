import { reloadAppAsync } from 'expo';

import type { AppHost } from './types';
import { appVersion, runtimeVersion } from './versions';

export const appHost = {
  appVersion,
  runtimeVersion,
  reload: () => reloadAppAsync(),
  // The phone pauses the app's sound by itself; only an audio library could change that, and the app has none yet.
  keepAudioInForeground: async () => {},
} satisfies AppHost;

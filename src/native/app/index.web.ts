import type { AppHost } from './types';
import { appVersion, runtimeVersion } from './versions';

export const appHost = {
  appVersion,
  runtimeVersion,
  reload: async () => window.location.reload(),
  // Sound in a hidden tab is the browser's business.
  keepAudioInForeground: async () => {},
} satisfies AppHost;

/*
 * Hands out the same versions; starting again means loading the page anew.
 */
import type { AppHost } from './types';
import { appVersion, runtimeVersion } from './versions';

export const appHost = {
  appVersion,
  runtimeVersion,
  reload: async () => window.location.reload(),
} satisfies AppHost;

import type { BackgroundLimits } from './types';

/** A browser decides by itself what runs in the background, and has no settings to lead to. */
export const backgroundLimits = {
  hasVendorManager: async () => false,
  isBatteryOptimized: async () => false,
  openVendorManager: async () => {},
  openBatterySettings: async () => {},
} satisfies BackgroundLimits;

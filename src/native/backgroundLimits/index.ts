import { requireOptionalNativeModule } from 'expo';

import type { BackgroundLimits } from './types';

/** The app's own module. A build without it knows of no limits. */
const phone = requireOptionalNativeModule<BackgroundLimits>('AndroidBackgroundLimits');

export const backgroundLimits = {
  hasVendorManager: async () => (await phone?.hasVendorManager()) ?? false,
  isBatteryOptimized: async () => (await phone?.isBatteryOptimized()) ?? false,
  openVendorManager: async () => phone?.openVendorManager(),
  openBatterySettings: async () => phone?.openBatterySettings(),
} satisfies BackgroundLimits;

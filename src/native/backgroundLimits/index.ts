import { findNotifyKit } from '../notifyKit';
import type { BackgroundLimits } from './types';

/** A build that shows no notifications has nothing that could be held back. */
export const backgroundLimits = {
  hasVendorManager: async () => Boolean((await findNotifyKit()?.getPowerManagerInfo())?.activity),
  isBatteryOptimized: async () => (await findNotifyKit()?.isBatteryOptimizationEnabled()) ?? false,
  openVendorManager: async () => findNotifyKit()?.openPowerManagerSettings(),
  openBatterySettings: async () => findNotifyKit()?.openBatteryOptimizationSettings(),
} satisfies BackgroundLimits;

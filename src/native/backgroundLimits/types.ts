/** What a phone has that holds back apps in the background, and with them their notifications. */
export interface BackgroundLimits {
  /** The maker's own power manager has a screen for it. */
  hasVendorManager(): Promise<boolean>;
  isBatteryOptimized(): Promise<boolean>;
  openVendorManager(): Promise<void>;
  openBatterySettings(): Promise<void>;
}

/** What the app was built with. */
export interface BuildConfig {
  appVersion: string | null;
  /** Android's own count of builds. */
  versionCode: number | null;
  /** A text, or the policy that makes one. */
  runtimeVersion: string | { policy?: string } | null;
  /** Updates are asked for on this channel. */
  channel: string | null;
}

/** The script that runs, which an installed app can exchange without a new installation. */
export interface Updates {
  isEnabled: boolean;
  /** It came with the installation. */
  isEmbeddedLaunch: boolean;
  updateId: string | null;
  /** ISO 8601 */
  createdAt: string | null;
  channel: string | null;
  runtimeVersion: string | null;
}

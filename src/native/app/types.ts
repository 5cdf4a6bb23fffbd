export interface AppHost {
  appVersion: string;
  runtimeVersion: string;
  /** Starts the app again from its entry. */
  reload(): Promise<void>;
  /** Sound stops when the app leaves the foreground. */
  keepAudioInForeground(): Promise<void>;
}

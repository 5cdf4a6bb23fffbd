export interface AppHost {
  appVersion: string;
  runtimeVersion: string;
  /** Starts the app again from its entry. */
  reload(): Promise<void>;
}

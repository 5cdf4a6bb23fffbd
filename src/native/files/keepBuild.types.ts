/** Keeps every file of the app on the device, so that all screens open without reception. Never rejects. */
export type KeepBuild = () => Promise<void>;

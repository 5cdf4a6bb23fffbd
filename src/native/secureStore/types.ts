/** Short secrets. Every operation rejects when the phone's key store fails; a missing value is null. */
export interface SecureStore {
  get(name: string): Promise<string | null>;
  set(name: string, value: string): Promise<void>;
  delete(name: string): Promise<void>;
}

/** The device's own. */
export interface DeviceSecureStore extends SecureStore {
  /** What the person can do where nothing at all may be kept; null where another try may help. */
  advice(): string | null;
}

/** Short secrets. Every operation rejects when the phone's key store fails; a missing value is null. */
export interface SecureStore {
  get(name: string): Promise<string | null>;
  set(name: string, value: string): Promise<void>;
  delete(name: string): Promise<void>;
}

/** Small texts that stay on the device. */
export interface KeyValueStore {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  /** For when the page may go the next moment. Only a later start is sure to find it. */
  setItemAtOnce(key: string, value: string): void;
  removeItem(key: string): Promise<void>;
  /** The names of all texts whose name begins so. */
  listNames(prefix: string): Promise<string[]>;
  /** Removes all of them, whether they are there or not. */
  removeItems(keys: readonly string[]): Promise<void>;
}

/** Sealed records by name. */
export interface Records {
  get(name: string): Promise<Uint8Array | undefined>;
  /** Names and values of all records whose name begins so. */
  list(prefix: string): Promise<[string, Uint8Array][]>;
  names(prefix: string): Promise<string[]>;
  put(name: string, value: Uint8Array): void;
  delete(name: string): void;
}

/**
 * Steps run one after another, over all tabs, and are kept whole or not at all. `work` may wait for nothing but its
 * records, or the browser ends the step. A `lasting` step is on disk when it resolves; another may be undone by a power
 * cut, together with all that follow it.
 */
export type Step = <Result>(work: (records: Records) => Promise<Result>, how?: { lasting: boolean }) => Promise<Result>;

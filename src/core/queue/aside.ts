/** A small text that is written at once and outlives the page. */
export interface AsideStorage {
  read(): Promise<string | null>;
  /** Null removes it. */
  write(text: string | null): void;
}

/**
 * A browser ends its database in the middle of the work when the page goes, and what somebody did in the last moment would
 * be lost. So whatever the database doesn't have yet is put aside then, and done at the next start. `unsafe` names it.
 */
export function createAside<Request>(storage: AsideStorage, unsafe: () => Request[]) {
  let isClosing = false;
  let isPutAside = false;
  /** Before that, the former page's would be overwritten. */
  let isTaken = false;

  function put(): void {
    if (!isTaken) return;
    const requests = unsafe();
    if (requests.length === 0 && !isPutAside) return;
    isPutAside = requests.length > 0;
    storage.write(isPutAside ? JSON.stringify(requests) : null);
  }

  return {
    /** The page may go at any moment, or is back. */
    follow(mayClose: boolean): void {
      isClosing = mayClose;
      if (isClosing) put();
    },
    /** Something else is unsafe now. */
    update(): void {
      if (isClosing || isPutAside) put();
    },
    /**
     * What the page before this one has put aside. It stays there until it is safe. Only who leads the queue may take it,
     * and nothing is put aside before.
     */
    async take(): Promise<Request[]> {
      const text = await storage.read();
      isTaken = true;
      isPutAside = text !== null;
      return text === null ? [] : (JSON.parse(text) as Request[]);
    },
  };
}

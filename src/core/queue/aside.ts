/** Small texts that are written at once and outlive the page; one for each page that needs it. */
export interface AsideStorage {
  /** What every page has put aside, by the names of the pages. */
  readAll(): Promise<Record<string, string>>;
  /** Keeps the text of one page; null removes it. */
  write(page: string, text: string | null): void;
}

/**
 * A browser ends its database in the middle of the work when the page goes, and what somebody did in the last moment would
 * be lost. So whatever the database doesn't have yet is put aside then, and done at the next start. `unsafe` names it.
 */
export function createAside<Request>(page: string, storage: AsideStorage, unsafe: () => Request[]) {
  let isClosing = false;
  let isPutAside = false;

  function put(): void {
    const requests = unsafe();
    if (requests.length === 0 && !isPutAside) return;
    isPutAside = requests.length > 0;
    storage.write(page, isPutAside ? JSON.stringify(requests) : null);
  }

  return {
    /** The page may go at any moment, or is back. */
    follow(mayClose: boolean): void {
      isClosing = mayClose;
      if (isClosing) put();
    },
    /** The database has got some of what was unsafe, or something new is. */
    update(): void {
      if (isClosing || isPutAside) put();
    },
    /** Hands over what other pages have put aside. From then on it has to be among what is unsafe here. */
    async take(accept: (requests: Request[]) => void): Promise<void> {
      // The name of a page begins with the time at which it opened.
      const others = Object.entries(await storage.readAll())
        .filter(([name]) => name !== page)
        .sort(([a], [b]) => (a < b ? -1 : 1));
      if (others.length === 0) return;
      accept(others.flatMap(([, text]) => JSON.parse(text) as Request[]));
      isPutAside = true;
      put();
      for (const [name] of others) storage.write(name, null);
    },
  };
}

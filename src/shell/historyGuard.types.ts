export interface HistoryGuard {
  /** The guarded screen's own. */
  path: string;
  /** Somebody steps back from it: tells whether they are held back. */
  holdsBack(): boolean;
  /** They were, and the page is back at the guarded screen. */
  ask(): void;
}

/** Gives a function that ends the guard. */
export type GuardHistory = (guard: HistoryGuard) => () => void;

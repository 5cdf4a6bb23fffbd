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

/** While something lies over the screen, a step back closes only that. Gives a function for when it is gone. */
export type CloseOnStepBack = (close: () => void) => () => void;

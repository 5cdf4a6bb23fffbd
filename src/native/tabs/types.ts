/** Other windows of the same app: browser tabs. On a phone there are none. */
export interface Tabs {
  /** Reaches every other tab, never this one. `topic` is a short fixed name. */
  tell(topic: string, message: unknown): void;
  listen(topic: string, listener: (message: unknown) => void): () => void;
  /**
   * Calls `lead` in exactly one tab at a time; when that tab closes, another one is called. Gives a function that
   * hands the lead on, or stops waiting for it.
   */
  takeLead(role: string, lead: () => void): () => void;
}

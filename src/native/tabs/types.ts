/** Other windows of the same app: browser tabs. On a phone there are none. */
export interface Tabs {
  /** Reaches every other tab, never this one. `topic` is a short fixed name. */
  tell(topic: string, message: unknown): void;
  listen(topic: string, listener: (message: unknown) => void): () => void;
  /**
   * Calls `lead` in exactly one tab at a time; when that tab closes, another one is called. Gives a function that
   * hands the lead on, or stops waiting for it.
   *
   * A phone's browser puts tabs to sleep that were out of sight for some minutes, and they keep what they lead. With `rest`
   * such a tab hands it on: `rest` is called then, and `lead` again when it is awake and its turn has come.
   */
  takeLead(role: string, lead: () => void, rest?: () => void): () => void;
}

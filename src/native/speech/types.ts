export interface Speech {
  /**
   * Says the text, in English, after those that still wait. Calls back exactly once: when it begins, when it fails, or
   * after a second of silence.
   */
  speak(text: string, volume: number, onBegun?: () => void): void;
  /** Nothing that still waits is said any more. */
  stop(): void;
}

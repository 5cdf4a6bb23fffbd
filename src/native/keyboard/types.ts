/** What the on-screen keyboard does to the page. */
export interface Keyboard {
  /** How much it covers of the bottom; 0 while it is hidden. */
  height(): number;
  /** Where its upper edge is in the window; Infinity while it is hidden. */
  top(): number;
  /** How far the page was pushed up, out of sight, so that the focused field shows. */
  push(): number;
  /** The listener is called whenever one of them changes. */
  subscribe(listener: () => void): () => void;
}

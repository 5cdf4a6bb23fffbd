export interface ZoomableImageProps {
  uri: string;
  /** A single one: the first tap of two closes nothing. */
  onTap(): void;
}

/** By two taps. */
export const TAPPED_SCALE = 2.5;
/** Until then a tap may be the first of two. */
export const SECOND_TAP_MS = 250;
/** In points: what moves farther is no tap. */
export const TAP_REACH = 10;

import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** What moves at once scrolls. */
export const HOLD_MS = 120;

export interface DragHandlers {
  /** A finger or a mouse has taken hold, so far below the area's upper edge. */
  onGrab(y: number): void;
  /** It is now so far below where it took hold. */
  onDrag(distance: number): void;
  /** It has let go there; null when it was taken away, by a call for example. */
  onDrop(distance: number | null): void;
}

export interface DragAreaProps extends DragHandlers {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

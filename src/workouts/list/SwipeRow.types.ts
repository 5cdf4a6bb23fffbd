import type { ReactNode } from 'react';

export interface SwipeAction {
  label: string;
  kind: 'good' | 'bad';
  onPress(): void;
}

export interface SwipeRowProps {
  /** Whose row it is: in a list that uses its rows again, the next one's begins closed. */
  itemId: string;
  /** Revealed by a swipe to the right. */
  left?: SwipeAction;
  /** Revealed by a swipe to the left. */
  right: SwipeAction;
  onSwipe?(): void;
  /** What is swiped: one view, which fills the row. */
  children: ReactNode;
}

export const ACTION_WIDTH = 100;

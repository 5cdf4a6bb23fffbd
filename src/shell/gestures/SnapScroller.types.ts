import type { Ref } from 'react';
import type { ScrollView, ScrollViewProps } from 'react-native';

/**
 * Of what makes React Native's scroller snap, the browser's knows `pagingEnabled`, `snapToInterval`,
 * `snapToAlignment` and `disableIntervalMomentum`.
 */
export interface SnapScrollerProps extends Omit<ScrollViewProps, 'snapToOffsets' | 'snapToStart' | 'snapToEnd'> {
  ref?: Ref<ScrollView>;
  /** What can be seen and all there is, along the scroller, where that is known: it saves the browser measuring. */
  knownLength?: { visible: number; content: number };
}

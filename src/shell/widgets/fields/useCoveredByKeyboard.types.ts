import type { RefObject } from 'react';
import type { View } from 'react-native';

export type UseCoveredByKeyboard = () => {
  /** Give both to the view. Padding doesn't change how much of it is covered. */
  measured: { ref: RefObject<View | null>; onLayout(): void };
  /** How much of the view lies under the phone's keyboard, from below. */
  covered: number;
};

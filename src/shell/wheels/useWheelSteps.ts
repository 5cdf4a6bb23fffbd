import type { RefObject } from 'react';
import type { View } from 'react-native';

/** Only a mouse has a wheel to turn. */
export const useWheelSteps = (_view: RefObject<View | null>, _options: WheelStepOptions): void => {};

export interface WheelStepOptions {
  /** In points: a touchpad goes on by one row for as much. */
  rowHeight: number;
  /** How many rows on or back; false when there are none, and the page around it scrolls. */
  onStep(rows: number): boolean;
}

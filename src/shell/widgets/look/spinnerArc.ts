import type { ViewStyle } from 'react-native';

import { inkValue, type Ink } from './ink';

export interface SpinnerProps {
  size?: number;
  color?: Ink;
}

export const TURN_MS = 800;

/** A quarter of a ring. */
export const arc = (size: number, color: Ink): ViewStyle => ({
  width: size,
  height: size,
  borderWidth: 2,
  borderRadius: size / 2,
  borderColor: 'transparent',
  borderTopColor: inkValue(color),
});

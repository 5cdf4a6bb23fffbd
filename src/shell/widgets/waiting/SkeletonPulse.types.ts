import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface SkeletonPulseProps {
  /** The place in a row of placeholders: they pulse one after another. */
  index?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export const pulse = { low: 0.5, high: 1, halfMs: 700, waitMs: 140 } as const;

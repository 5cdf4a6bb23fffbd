import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface FlingAreaProps {
  /** A finger was thrown to the left (1: onward) or to the right (-1: back). */
  onFling(direction: 1 | -1): void;
  enabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

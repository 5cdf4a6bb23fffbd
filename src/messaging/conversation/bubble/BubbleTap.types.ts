import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface BubbleTapProps {
  onTap(): void;
  /** For a bubble that shows too little to be read out. */
  label?: string;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export interface BubbleTapProps {
  onTap(): void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

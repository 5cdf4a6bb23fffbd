import type { ReactNode, Ref } from 'react';
import type { ScrollView, ScrollViewProps } from 'react-native';

export interface FormScrollerProps extends Omit<ScrollViewProps, 'keyboardShouldPersistTaps' | 'horizontal'> {
  ref?: Ref<ScrollView>;
  /** Each page of a form begins at its top. */
  page?: number;
  /** Stays below what scrolls, and above the keyboard: the main button. */
  footer?: ReactNode;
}

import type { ReactNode, Ref } from 'react';
import type { ScrollView, ScrollViewProps } from 'react-native';

type Own = 'horizontal' | 'keyboardShouldPersistTaps' | 'onContentSizeChange' | 'onScroll' | 'scrollEventThrottle';

export interface FormScrollerProps extends Omit<ScrollViewProps, Own> {
  ref?: Ref<ScrollView>;
  /** Each page of a form begins at its top. */
  page?: number;
  /** Stays below what scrolls, and above the keyboard: the main button. */
  footer?: ReactNode;
}

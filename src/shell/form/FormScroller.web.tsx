import { ScrollView } from 'react-native';

import type { FormScrollerProps } from './FormScroller.types';

/** A browser moves the page by itself, so that the field that is being typed in shows. */
export const FormScroller = ({ page, footer, ...scroller }: FormScrollerProps) => (
  <>
    <ScrollView key={page} keyboardShouldPersistTaps="handled" {...scroller} />
    {footer}
  </>
);

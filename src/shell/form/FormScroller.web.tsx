import { ScrollView } from 'react-native';

import type { FormScrollerProps } from './FormScroller.types';
import { ProblemsInForm, useSteadyButton } from './useSteadyButton';

/** A browser moves the page by itself, so that the field that is being typed in shows. */
export function FormScroller({ ref, page, footer, children, ...scroller }: FormScrollerProps) {
  const steady = useSteadyButton(ref);
  return (
    <>
      <ScrollView key={page} keyboardShouldPersistTaps="handled" {...scroller} {...steady.scroller}>
        <ProblemsInForm value={steady.noteProblem}>{children}</ProblemsInForm>
      </ScrollView>
      {footer}
    </>
  );
}

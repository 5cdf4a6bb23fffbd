import { ScrollView, StyleSheet, View } from 'react-native';

import { useCoveredByKeyboard } from '../widgets/fields/useCoveredByKeyboard';
import type { FormScrollerProps } from './FormScroller.types';
import { ProblemsInForm, useSteadyButton } from './useSteadyButton';

/**
 * The page of a form. The keyboard lies over the app's window: this makes room for it, and the phone then scrolls the
 * field that is being typed in into what is left.
 */
export function FormScroller({ ref, page, footer, children, ...scroller }: FormScrollerProps) {
  const { measured, covered } = useCoveredByKeyboard();
  const steady = useSteadyButton(ref);
  return (
    <View {...measured} style={[styles.room, { paddingBottom: covered }]}>
      <ScrollView key={page} keyboardShouldPersistTaps="handled" {...scroller} {...steady.scroller}>
        <ProblemsInForm value={steady.noteProblem}>{children}</ProblemsInForm>
      </ScrollView>
      {footer}
    </View>
  );
}

const styles = StyleSheet.create({ room: { flex: 1 } });

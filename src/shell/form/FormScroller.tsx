import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { keyboard } from '@/native/keyboard';

import type { FormScrollerProps } from './FormScroller.types';
import { ProblemsInForm, useSteadyButton } from './useSteadyButton';

/**
 * The page of a form. The keyboard lies over the app's window: this makes room for it, and the phone then scrolls the
 * field that is being typed in into what is left.
 */
export function FormScroller({ ref, page, footer, children, ...scroller }: FormScrollerProps) {
  const room = useRef<View>(null);
  const [covered, setCovered] = useState(0);
  const steady = useSteadyButton(ref);
  useEffect(
    () =>
      keyboard.subscribe(() =>
        room.current?.measureInWindow((x, y, width, height) => setCovered(Math.max(0, y + height - keyboard.top()))),
      ),
    [],
  );
  return (
    <View ref={room} style={[styles.room, { paddingBottom: covered }]}>
      <ScrollView key={page} keyboardShouldPersistTaps="handled" {...scroller} {...steady.scroller}>
        <ProblemsInForm value={steady.noteProblem}>{children}</ProblemsInForm>
      </ScrollView>
      {footer}
    </View>
  );
}

const styles = StyleSheet.create({ room: { flex: 1 } });

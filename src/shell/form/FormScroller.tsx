import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { keyboard } from '@/native/keyboard';

import type { FormScrollerProps } from './FormScroller.types';

/**
 * The page of a form. The keyboard lies over the app's window: this makes room for it, and the phone then scrolls the
 * field that is being typed in into what is left.
 */
export function FormScroller({ page, footer, ...scroller }: FormScrollerProps) {
  const room = useRef<View>(null);
  const [covered, setCovered] = useState(0);
  useEffect(
    () =>
      keyboard.subscribe(() =>
        room.current?.measureInWindow((x, y, width, height) => setCovered(Math.max(0, y + height - keyboard.top()))),
      ),
    [],
  );
  return (
    <View ref={room} style={[styles.room, { paddingBottom: covered }]}>
      <ScrollView key={page} keyboardShouldPersistTaps="handled" {...scroller} />
      {footer}
    </View>
  );
}

const styles = StyleSheet.create({ room: { flex: 1 } });

/*
 * Lays a centred row of dots over the lower part of its parent, one for each page, and draws the
 * dot at the `page` index wider and in the accent colour.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius } from '@/shell/theme';

/** Which of several pages shows. */
export const Dots = ({ count, page, bottom = 10 }: { count: number; page: number; bottom?: number }) => (
  <View aria-hidden style={[styles.row, { bottom }]}>
    {Array.from({ length: count }, (_, index) => (
      <View key={index} style={[styles.dot, index === page && styles.current]} />
    ))}
  </View>
);

/**
 * The row takes no touches, so swipes and taps reach the pages under it.
 */
const styles = StyleSheet.create({
  row: {
    position: 'absolute',
    left: 0,
    right: 0,
    flexDirection: 'row',
    justifyContent: 'center',
    gap: 6,
    pointerEvents: 'none',
  },
  dot: { width: 6, height: 6, borderRadius: radius.pill, backgroundColor: `${color.onDanger}66` },
  current: { width: 16, backgroundColor: color.accent },
});

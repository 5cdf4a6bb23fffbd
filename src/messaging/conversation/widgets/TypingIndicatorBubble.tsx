/*
 * Shows three dots in a pill, each starting 130 ms after the one before, which is half a rise, so
 * that the motion runs through them as a wave. The row carries one label for the three of them.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius } from '@/shell/theme';

import { TypingDot } from './TypingDot';

/** Stands where the other person's next message will. */
export const TypingIndicatorBubble = () => (
  <View role="img" aria-label="Typing…" style={styles.bubble}>
    {[0, 130, 260].map((delayMs) => (
      <TypingDot key={delayMs} delayMs={delayMs} style={styles.dot} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  bubble: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 4,
    height: 22,
    marginLeft: 36,
    paddingHorizontal: 11,
    borderRadius: radius.pill,
    backgroundColor: color.raised,
  },
  dot: { width: 5, height: 5, borderRadius: radius.pill, backgroundColor: color.soft },
});

import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '../theme';

export interface StageDotsProps {
  count: number;
  /** The stage that is open, from 1. */
  active: number;
}

/** How far somebody has come in a form of several stages. */
export function StageDots({ count, active }: StageDotsProps) {
  return (
    <View role="img" aria-label={`Step ${active} of ${count}`} style={styles.row}>
      {Array.from({ length: count }, (_, index) => (
        <View key={index} style={[styles.dot, index < active && styles.lit, index === active - 1 && styles.open]} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.s },
  dot: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: color.outline },
  lit: { backgroundColor: color.accent },
  open: { width: 24 },
});

/*
 * Draws pairs of label and value as rows, in the order given. The label is also the key, so it
 * must be unique within one list.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

/** Label and value a row. */
export const Figures = ({ rows }: { rows: readonly (readonly [string, string])[] }) => (
  <View style={styles.rows}>
    {rows.map(([label, value]) => (
      <View key={label} style={styles.row}>
        <AppText color="soft" style={styles.label}>
          {label}
        </AppText>
        <AppText type="bodyStrong" align="right" style={styles.value}>
          {value}
        </AppText>
      </View>
    ))}
  </View>
);

/**
 * The label keeps its width and the value takes the rest. Digits of equal width keep numbers
 * aligned below each other.
 */
const styles = StyleSheet.create({
  rows: { gap: space.s },
  row: { flexDirection: 'row', gap: space.l },
  label: { flexShrink: 0 },
  value: { flex: 1, fontVariant: ['tabular-nums'] },
});

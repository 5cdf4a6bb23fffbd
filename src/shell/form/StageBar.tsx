import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '../theme';

export interface StageBarProps {
  count: number;
  /** The stage that is open, from 1. */
  active: number;
}

/** How far somebody has come in a form of many stages. It takes the width that it is given. */
export const StageBar = ({ count, active }: StageBarProps) => (
  <View
    role="progressbar"
    aria-label={`Step ${active} of ${count}`}
    aria-valuemin={1}
    aria-valuemax={count}
    aria-valuenow={active}
    style={styles.bar}
  >
    {Array.from({ length: count }, (_, index) => (
      <View key={index} style={[styles.part, index < active && styles.lit]} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', flexGrow: 1, gap: space.xs },
  part: { flex: 1, height: 4, borderRadius: radius.pill, backgroundColor: color.control },
  lit: { backgroundColor: color.accent },
});

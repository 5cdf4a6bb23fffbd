/*
 * Draws weekly kilometres as bars scaled to the highest week, the last one in the stronger color.
 */
import { StyleSheet, View } from 'react-native';

import { color } from '@/shell/theme';

const HEIGHT = 80;
/**
 * Height of the highest week's bar; the others get their share of it. With 40 km at most, a week
 * of 20 km is 74 * 20 / 40 = 37 high. A week of 0 km still gets 3, so that it stays visible.
 */
const HIGHEST = 74;

/** Kilometres week by week, up to the last one. */
export function VolumeChart({ weeklyKm }: { weeklyKm: readonly number[] }) {
  // Math.max without arguments gives -Infinity, so an empty list has to leave before it.
  if (weeklyKm.length === 0) return null;
  const most = Math.max(...weeklyKm);
  return (
    <View role="img" aria-label={`${weeklyKm.length} weeks, at most ${most} km`} style={styles.chart}>
      {weeklyKm.map((km, week) => (
        <View
          key={week}
          style={[
            styles.bar,
            { height: Math.max(3, most > 0 ? (HIGHEST * km) / most : 0) },
            week === weeklyKm.length - 1 && styles.last,
          ]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chart: { flexDirection: 'row', alignItems: 'flex-end', gap: 2, height: HEIGHT },
  bar: { flex: 1, borderRadius: 2, backgroundColor: color.accentLine },
  last: { backgroundColor: color.accent },
});

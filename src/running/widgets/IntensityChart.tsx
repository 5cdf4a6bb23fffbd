import { StyleSheet, View } from 'react-native';

import { chartColor, radius } from '@/shell/theme';

import type { IntensitySegment } from '../intensity';

export interface IntensityChartProps {
  /** None for a run without steps, which is one even effort. */
  segments: readonly IntensitySegment[];
  /** Six hex digits. */
  tint: string;
}

/** How hard each stretch of a workout is, and how long. */
export const IntensityChart = ({ segments, tint }: IntensityChartProps) => (
  <View aria-hidden style={styles.chart}>
    {segments.length === 0 && <View style={[styles.bar, styles.even, { backgroundColor: `${tint}55` }]} />}
    {segments.map(({ seconds, intensity, isWork }, index) => (
      <View
        key={index}
        style={[
          styles.bar,
          { flexGrow: seconds, height: `${Math.round(intensity * 100)}%` },
          isWork && { backgroundColor: tint },
        ]}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({
  chart: { flexDirection: 'row', alignItems: 'flex-end', gap: 2, height: 44 },
  bar: { flexBasis: 0, minWidth: 2, borderRadius: radius.mark, backgroundColor: chartColor.quietBar },
  even: { flexGrow: 1, height: '45%' },
});

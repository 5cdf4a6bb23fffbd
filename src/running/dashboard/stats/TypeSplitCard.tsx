/*
 * Shows how the distance run is spread over the run types, as a bar, a legend and a verdict on the
 * share of easy running. All three are worked out from the same filtered parts of the split, so
 * the colours and the order of bar and legend agree.
 */
import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';

import { formatKm, RUN_TYPE_COLOR, RUN_TYPE_LABEL } from '../../format';
import type { RunSummary, RunType } from '../../records';

/** How much of the running was easy. */
export function TypeSplitCard({ split }: { split: RunSummary['typeSplit'] }) {
  // Types with no distance, or a missing one, are dropped. What remains is above 0, so after the
  // check for an empty list the total can't be 0 and the divisions below hold.
  const parts = Object.entries(split).filter((part): part is [string, number] => (part[1] ?? 0) > 0);
  if (parts.length === 0) return null;

  const total = parts.reduce((sum, [, km]) => sum + km, 0);
  // Long runs count as easy. With 30 km easy, 12 km long and 18 km of others, that is 42 / 60 =
  // 0.7, shown as 70%, which just reaches the friendlier text.
  const easyShare = ((split.easy ?? 0) + (split.long ?? 0)) / total;
  const percent = Math.round(easyShare * 100);
  // A type without a colour of its own gets the faint one, as the legend falls back to the bare
  // name of the type.
  const colorOf = (type: string) => ({ backgroundColor: RUN_TYPE_COLOR[type as RunType] ?? color.faint });
  // The flexGrow shares add up to 1, so the segments fill the bar. It is hidden from screen
  // readers because the legend gives the same distances in words.
  return (
    <Card title="LAST 90 DAYS — EASY VS HARD">
      <View aria-hidden style={styles.bar}>
        {parts.map(([type, km]) => (
          <View key={type} style={[colorOf(type), { flexGrow: km / total }]} />
        ))}
      </View>
      <View style={styles.legend}>
        {parts.map(([type, km]) => (
          <View key={type} style={styles.entry}>
            <View style={[styles.dot, colorOf(type)]} />
            <AppText type="caption" color="soft">
              {`${RUN_TYPE_LABEL[type as RunType] ?? type} ${formatKm(km)}`}
            </AppText>
          </View>
        ))}
      </View>
      <AppText type="small" color="muted">
        {easyShare >= 0.7
          ? `${percent}% easy/long — a healthy balance.`
          : `Only ${percent}% easy/long — most runners improve faster running ~80% of volume easy.`}
      </AppText>
    </Card>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', height: 12, borderRadius: radius.pill, overflow: 'hidden' },
  legend: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.m, rowGap: space.xs },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: radius.pill },
});

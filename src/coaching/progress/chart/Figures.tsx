/*
 * Sums up a history in cards: how many logs, the best value in the chosen metric, and the first
 * and latest dates. The dates are taken from the two ends of the list without sorting, so they
 * depend on its order.
 */
import { StyleSheet, View } from 'react-native';

import { shortDay } from '@/core/format';
import { space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { ProgressHistoryPoint } from '../../progressRecords';
import { getValue, unitFor, writeValue, type ProgressMetric } from './metrics';

interface FiguresProps {
  metric: ProgressMetric;
  /** At least one, oldest first. */
  points: readonly ProgressHistoryPoint[];
}

/** A whole history in four figures. */
export function Figures({ metric, points }: FiguresProps) {
  // An empty list would give -Infinity here and no first point to take a date from, so the caller
  // has to leave this out when there are no logs.
  const best = Math.max(...points.map((point) => getValue(point, metric)));
  return (
    <View style={styles.grid}>
      <StatCard label="Logs" value={String(points.length)} />
      <StatCard label={`Best ${metric.label}`} value={`${writeValue(best, metric)} ${unitFor(best, metric)}`} />
      <StatCard label="First" value={shortDay(points[0]!.date)} />
      <StatCard label="Latest" value={shortDay(points.at(-1)!.date)} />
    </View>
  );
}

/**
 * A long value shrinks to as little as 0.72 of its size to stay on one line.
 */
const StatCard = ({ label, value }: { label: string; value: string }) => (
  <View style={styles.card}>
    <AppText type="caption" color="muted">
      {label}
    </AppText>
    <AppText type="figureS" numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.72}>
      {value}
    </AppText>
  </View>
);

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space.s },
  card: {
    flexGrow: 1,
    flexBasis: '45%',
    paddingVertical: space.m,
    paddingHorizontal: space.l,
    ...surface.card,
  },
});

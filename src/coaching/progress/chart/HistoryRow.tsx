/*
 * Writes one log as a row: the date over a short description at the left, its value in the chosen
 * metric at the right. The description is a list of parts in which a part that doesn't apply is
 * false and drops out before joining.
 */
import { StyleSheet, View } from 'react-native';

import { countOf, kilograms, shortDay } from '@/core/format';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { ProgressHistoryPoint } from '../../progressRecords';
import { unitOf } from '../texts';
import { getValue, unitFor, writeValue, type ProgressMetric } from './metrics';

interface HistoryRowProps {
  metric: ProgressMetric;
  point: ProgressHistoryPoint;
}

/** One log in words. */
export function HistoryRow({ metric, point }: HistoryRowProps) {
  const { date, sourceType, setsCompleted, bestReps, maxWeightKg } = point;
  const value = getValue(point, metric);
  // The weight is missing only if it is 0 and the metric is bestReps. Under another metric a log
  // without weight still says 0 kilograms, since the figure beside it may rest on that weight.
  const about = [
    sourceType === 'workout' ? 'Workout' : 'Session',
    countOf(setsCompleted, 'set'),
    `${bestReps} ${unitOf(point, bestReps)}`,
    (maxWeightKg > 0 || metric.field !== 'bestReps') && kilograms(maxWeightKg),
  ];
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <AppText type="bodyStrong">{shortDay(date)}</AppText>
        <AppText type="caption" color="muted" numberOfLines={1}>
          {about.filter(Boolean).join(' · ')}
        </AppText>
      </View>
      <View style={styles.value}>
        <AppText type="figureS">{writeValue(value, metric)}</AppText>
        <AppText type="caption" color="muted">
          {unitFor(value, metric)}
        </AppText>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 56, paddingHorizontal: space.l },
  texts: { flex: 1 },
  value: { alignItems: 'flex-end' },
});

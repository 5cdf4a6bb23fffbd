/*
 * Sets out one log in three columns: its value in the chosen metric, its date, and its sets with
 * reps or seconds. Value and unit come from the metrics helpers, which get the number itself for
 * the unit as well. The change since the log before is worked out here and stands under the value
 * only if there is such a log.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { shortDay } from '@/core/format';
import { color, liftingColor, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { ProgressHistoryPoint } from '../../progressRecords';
import { getValue, unitFor, writeValue, type ProgressMetric } from './metrics';

interface CalloutProps {
  metric: ProgressMetric;
  point: ProgressHistoryPoint;
  /** The log before it. */
  previous: ProgressHistoryPoint | undefined;
}

/** More about the chosen log. */
export function Callout({ metric, point, previous }: CalloutProps) {
  // Both logs are read by the same metric, so the difference compares like with like.
  const value = getValue(point, metric);
  // Undefined for the first log, which hides the line. A change of 0 is still shown, with the
  // arrow up and the better colour, hence the test against undefined further down.
  const change = previous && value - getValue(previous, metric);
  // The arrow carries the sign: from 60 to 57.5 the change is -2.5, written as 2.5 after an arrow
  // down.
  const step = Math.abs(change ?? 0);
  return (
    <View style={styles.callout}>
      <Column label={metric.label} isWide>
        <AppText type="figureS" color="accent">
          {writeValue(value, metric)}
          <AppText type="caption" color="muted">{` ${unitFor(value, metric)}`}</AppText>
        </AppText>
        {change !== undefined && (
          <AppText type="caption" color={change >= 0 ? liftingColor.better : liftingColor.worse}>
            {`${change >= 0 ? '↑' : '↓'} ${writeValue(step, metric)} ${unitFor(step, metric)} vs prev`}
          </AppText>
        )}
      </Column>
      <View style={styles.divider} />
      <Column label="Date">
        <AppText type="bodyStrong">{shortDay(point.date)}</AppText>
      </Column>
      <View style={styles.divider} />
      <Column label={point.isTimed ? 'Sets · Sec' : 'Sets · Reps'}>
        <AppText type="bodyStrong">{`${point.setsCompleted} × ${point.bestReps}`}</AppText>
      </Column>
    </View>
  );
}

/**
 * A label over its content. The wide one takes the room that is left, the narrow ones give way
 * when it gets tight.
 */
const Column = ({ label, isWide, children }: { label: string; isWide?: boolean; children: ReactNode }) => (
  <View style={isWide ? styles.wide : styles.narrow}>
    <AppText type="caption" color="muted">
      {label}
    </AppText>
    {children}
  </View>
);

const styles = StyleSheet.create({
  // As high with a change as without one, so that the chart below stays where it is.
  callout: {
    flexDirection: 'row',
    gap: space.m,
    minHeight: 88,
    padding: space.l,
    ...surface.raised,
  },
  // Large text leaves it little beside the others.
  wide: { flex: 1, minWidth: '40%' },
  narrow: { flexShrink: 1 },
  divider: { width: 1, backgroundColor: color.outline },
});

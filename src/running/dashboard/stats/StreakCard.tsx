/*
 * Shows the current streak in weeks, the longest one and the kilometres of the year in one row.
 * Streak and distance belong to the run summary, while the progress of the week comes from the
 * plan, which is why it is a prop of its own and may be missing. The card just formats what it is
 * given.
 */
import { StyleSheet, View } from 'react-native';

import { countOf } from '@/core/format';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';

import { formatKm } from '../../format';
import type { RunSummary } from '../../records';

export interface StreakCardProps extends Pick<RunSummary, 'streak' | 'yearKm'> {
  /** Of this week's plan. */
  completionPct: number | null;
}

export function StreakCard({ streak, yearKm, completionPct }: StreakCardProps) {
  // The check is for null and not for a falsy value, because 0 is a real result: it reads " · this
  // week 0% done". With null this part is left out, and the line ends after the longest streak.
  const week = completionPct === null ? '' : ` · this week ${completionPct}% done`;
  return (
    <Card>
      <View style={styles.row}>
        <View style={styles.streak}>
          <AppText type="figureL" color="accent">
            {streak.currentWeeks}
          </AppText>
          <AppText type="over" color="muted">
            {streak.currentWeeks === 1 ? 'week' : 'weeks'}
          </AppText>
        </View>
        <View style={styles.texts}>
          <AppText type="bodyStrong" role="heading" aria-level={2}>
            Active streak
          </AppText>
          <AppText type="small" color="muted">
            {`longest ${countOf(streak.longestWeeks, 'week')}${week}`}
          </AppText>
        </View>
        <View style={styles.year}>
          <AppText type="figureS">{formatKm(yearKm)}</AppText>
          <AppText type="caption" color="muted">
            this year
          </AppText>
        </View>
      </View>
    </Card>
  );
}

/**
 * The middle column takes the free width, which pushes the distance of the year to the right edge.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.l },
  streak: { alignItems: 'center' },
  texts: { flex: 1, gap: 2 },
  year: { alignItems: 'flex-end' },
});

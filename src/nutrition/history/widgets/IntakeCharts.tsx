/*
 * Draws the figures and two charts for a range of logged days: calories as bars, protein as a
 * line. The days go through `pointsOf` once for each chart, and the goal reaches both the row of
 * figures and the target of the calorie chart. The component holds no state of its own, so what it
 * shows follows from its props.
 */
import { StyleSheet, View } from 'react-native';

import { roundHalfUp } from '@/core/numbers';
import { dayPoints } from '@/shell/chart/dayPoints';
import { InteractiveChart } from '@/shell/chart/InteractiveChart';
import { macroColor, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { NutritionGoal } from '../../goalRecords';
import type { IntakeHistoryDay } from '../../coachRecords';
import { Card } from '@/shell/widgets/Card';
import { StatRow } from '../../widgets/StatRow';
import { historyStats } from '../figures';

interface IntakeChartsProps {
  /** Oldest first, at least one. */
  days: readonly IntakeHistoryDay[];
  /**
   * Null leaves the calorie chart without a target. A goal of 0 calories does the same, since `0
   * || undefined` is undefined and no line is asked for at zero.
   */
  goal: NutritionGoal | null;
}

/**
 * Keeps the order of the days, and takes one nutrient of each along with its date.
 */
const pointsOf = (days: readonly IntakeHistoryDay[], value: 'calories' | 'protein_g') =>
  dayPoints(days.map((day) => ({ date: day.date, value: day[value] })));

export const IntakeCharts = ({ days, goal }: IntakeChartsProps) => (
  <>
    <View style={styles.stats}>
      <StatRow stats={historyStats(days, goal)} />
    </View>
    <Card title="CALORIES / DAY">
      <InteractiveChart
        kind="bar"
        height={140}
        points={pointsOf(days, 'calories')}
        target={goal?.calories || undefined}
        formatValue={(value) => `${roundHalfUp(value)} kcal`}
      />
    </Card>
    <Card title="PROTEIN / DAY">
      <InteractiveChart
        kind="line"
        height={120}
        color={macroColor.protein}
        points={pointsOf(days, 'protein_g')}
        formatValue={(value) => `${roundHalfUp(value)}g`}
      />
    </Card>
    <AppText type="small" color="muted" style={styles.note}>
      Only days with logged meals appear — gaps aren't counted as zero-calorie days.
    </AppText>
  </>
);

const styles = StyleSheet.create({
  stats: { paddingBottom: space.s },
  note: { paddingTop: space.s },
});

/*
 * Lists the meals behind one nutrient of a day, each with its amount, its percentage and a bar.
 * The target chooses the field to add up and brings the label, unit, color and goal to show it
 * with. Rows and total come from the same call to `breakdown`, so both rest on the meals passed in
 * and not on the day's summary.
 */
import { StyleSheet, View } from 'react-native';

import { roundHalfUp } from '@/core/numbers';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { ProgressBar } from '@/shell/widgets/waiting/ProgressBar';
import { Sheet } from '@/shell/widgets/layers/Sheet';

import type { Meal } from '../../records';
import { breakdown, writeAmount, type BreakdownTarget } from '../nutrients';

export interface BreakdownSheetProps {
  /**
   * A goal of 0 means that there is none, and the heading then shows the total alone.
   */
  target: BreakdownTarget;
  dayLabel: string;
  meals: readonly Meal[];
  onClose(): void;
}

/** Which meals a nutrient came from. */
export function BreakdownSheet({ target, dayLabel, meals, onClose }: BreakdownSheetProps) {
  const { field, label, unit, color, goal } = target;
  // `share` is the percentage in writing, `part` the value that fills the bar. The goal is rounded
  // half up: with the unit "g", 119.5 is written as " / 120g".
  const { rows, total } = breakdown(meals, field);
  return (
    <Sheet name={label} onClose={onClose}>
      <View style={styles.head}>
        <AppText type="head" role="heading" style={styles.title}>
          {`${label} · ${dayLabel}`}
        </AppText>
        <AppText type="bodyStrong" color={color}>
          {`${writeAmount(total, unit)}${goal > 0 ? ` / ${roundHalfUp(goal)}${unit}` : ''}`}
        </AppText>
      </View>
      {rows.map(({ id, name, amount, share, part }) => (
        <View key={id} style={styles.row}>
          <View style={styles.texts}>
            <AppText numberOfLines={1} style={styles.title}>
              {name}
            </AppText>
            <AppText type="bodyStrong">{writeAmount(amount, unit)}</AppText>
            <AppText type="caption" color="muted" align="right" style={styles.share}>
              {`${share}%`}
            </AppText>
          </View>
          <ProgressBar label={name} color={color} value={part} />
        </View>
      ))}
      {rows.length === 0 && <AppText color="soft">{`Nothing logged with ${label.toLowerCase()} today.`}</AppText>}
    </Sheet>
  );
}

/**
 * The minimum width of `share` keeps the amounts lined up when percentages have one digit or two.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'baseline', gap: space.m, paddingBottom: space.m },
  title: { flex: 1 },
  row: { gap: space.xs, paddingVertical: space.s },
  texts: { flexDirection: 'row', alignItems: 'baseline', gap: space.s },
  share: { minWidth: 34 },
});

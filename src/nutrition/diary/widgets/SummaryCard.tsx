/*
 * Draws the summary of a day: energy eaten and left, the macros, further nutrients on demand, the
 * eating window and the water. targetOf settles which target holds, and both the energy figures
 * and the macro bars read that one result. The only state is whether the nutrients are unfolded;
 * everything else comes in through the props, and presses go out through the callbacks. An unknown
 * day, an unknown goal and a goal without targets each look different.
 */
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { roundHalfUp } from '@/core/numbers';
import { color, radius, size, space, surface } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import type { DaySummary, NutritionGoal } from '../../goalRecords';
import type { Meal } from '../../records';
import { eatingWindow } from '../mealTimes';
import { hasTargets, macroTargets, targetOf, type BreakdownTarget } from '../nutrients';
import { MacroBar } from './MacroBar';
import { NutrientPanel } from './NutrientPanel';
import { WaterRow } from './WaterRow';

export interface SummaryCardProps {
  /** "Today", for example. */
  dayLabel: string;
  /** Null while nothing is known of the day. */
  summary: DaySummary | null;
  /**
   * Null alone doesn't say that there is no goal; isGoalKnown tells that apart from an answer
   * still to come.
   */
  goal: NutritionGoal | null;
  /** An answer has said whether there is one. */
  isGoalKnown: boolean;
  /**
   * Used for the eating window only; the amounts come from the summary.
   */
  meals: readonly Meal[];
  /**
   * Gets a macro from the bars or a nutrient from the panel.
   */
  onBreakdown(target: BreakdownTarget): void;
  onSetGoal(): void;
  /**
   * Gets the new total of the day, not the difference.
   */
  onWater(glasses: number): void;
}

/** What the day has brought, and what is left of it. */
export const SummaryCard = memo(function SummaryCard(props: SummaryCardProps) {
  const { dayLabel, summary, goal, isGoalKnown, meals, onBreakdown, onSetGoal, onWater } = props;
  // Isn't reset when the props change: if the same card goes on to another day, the nutrients stay
  // unfolded.
  const [showsAll, setShowsAll] = useState(false);
  // Summary and goal may both be null at this point. The result goes to hasTargets and
  // macroTargets alike, so that the bars and the energy figures can't disagree about the target.
  const target = targetOf(summary, goal);
  // With targets the line under the figure reads "of 2000 kcal", without them "kcal today". The
  // link for setting goals also waits for isGoalKnown, or it would flash up before the answer for
  // somebody who has a goal.
  const isMeasured = hasTargets(target);
  // Hides the global `window` within this component. If it's falsy, the line with the clock is
  // left out.
  const window = eatingWindow(meals);

  // What remains stops at 0: 2000 - 2150 shows 0, not -150. The difference is rounded as a whole
  // and may be 1 off from the figures beside it: 2000.4 - 1500.6 = 499.8 shows 500, next to 2000
  // and 1501. Without a summary the calories and macros show dashes, as 0 would claim that nothing
  // was eaten, and unfolding the nutrients changes only the label and the chevron.
  return (
    <View style={styles.card}>
      <View style={styles.energy}>
        <View style={styles.eaten}>
          <AppText
            type="figureXL"
            color={summary ? 'text' : 'muted'}
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.72}
          >
            {summary ? roundHalfUp(summary.calories) : '—'}
          </AppText>
          <AppText type="small" color="muted">
            {isMeasured ? `of ${roundHalfUp(target.calories)} kcal` : `kcal ${dayLabel.toLowerCase()}`}
          </AppText>
        </View>
        {isMeasured && summary && (
          <View style={[styles.left, summary.day_target?.mode === 'fast' && styles.fast]}>
            <AppText type="figureM" color="accent">
              {Math.max(0, roundHalfUp(target.calories - summary.calories))}
            </AppText>
            <AppText type="small" color="soft">
              remaining
            </AppText>
          </View>
        )}
      </View>

      <View style={styles.macros}>
        {macroTargets(target).map((macro) => (
          <MacroBar
            key={macro.field}
            {...macro}
            value={summary ? summary[macro.field] : null}
            onPress={() => onBreakdown(macro)}
          />
        ))}
      </View>

      <Touchable role="button" aria-expanded={showsAll} onPress={() => setShowsAll(!showsAll)} style={styles.more}>
        <AppText type="small" color="soft" style={styles.moreLabel}>
          {`${showsAll ? 'Hide' : 'More'} nutrients`}
        </AppText>
        <Icon name={showsAll ? 'chevron-up' : 'chevron-down'} size={size.iconMedium} color="soft" />
      </Touchable>
      {showsAll && summary && <NutrientPanel summary={summary} goal={goal} onBreakdown={onBreakdown} />}

      <View style={styles.divider} />
      {window && (
        <View style={styles.window}>
          <Icon name="clock-outline" size={size.iconMedium} color="muted" />
          <AppText type="small" color="soft" style={styles.windowText}>
            {`Eating window ${window}`}
          </AppText>
        </View>
      )}
      <WaterRow glasses={summary?.water_glasses ?? 0} onChange={onWater} />
      {isGoalKnown && !isMeasured && (
        <Touchable role="link" onPress={onSetGoal} style={styles.setGoal}>
          <AppText type="actionSmall" color="accent">
            Set macro goals to track progress →
          </AppText>
        </Touchable>
      )}
    </View>
  );
});

/**
 * `left` has a transparent border on other days, so that the accent of a fast day doesn't shift
 * its content. The divider's negative margins undo the card's padding and take the line from edge
 * to edge.
 */
const styles = StyleSheet.create({
  card: { padding: space.l, paddingTop: space.xl, ...surface.raised },
  energy: { flexDirection: 'row', alignItems: 'flex-end', gap: space.m },
  eaten: { flex: 1, minWidth: 0 },
  left: {
    minHeight: 64,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 14,
    paddingVertical: space.s,
    borderWidth: 1,
    borderColor: color.transparent,
    borderRadius: radius.inner,
    backgroundColor: color.control,
  },
  fast: { borderColor: color.accent },
  macros: { flexDirection: 'row', gap: space.l, marginTop: 18 },
  more: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: 6,
    minHeight: size.touch,
    marginTop: space.xs,
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
  },
  moreLabel: { fontWeight: '500' },
  divider: { height: 1, marginHorizontal: -space.l, marginBottom: space.s, backgroundColor: color.divider },
  window: { flexDirection: 'row', alignItems: 'center', gap: space.s, minHeight: 28 },
  windowText: { flex: 1 },
  setGoal: { minHeight: size.touch, justifyContent: 'center', alignItems: 'center', borderRadius: radius.inner },
});

/*
 * Turns the API's camelCase answers about coaching, weights and eating history into the snake_case
 * records used by the nutrition screens. Each function wraps an answer of unknown shape with
 * `read` and picks its fields by name, giving a fallback where a missing value needs one of its
 * own. That fallback is mostly null, which keeps "not known" apart from a real 0.
 */
import type { Standing, WeightGoal } from '@/core/contract/goals';
import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';

import { goalOrEmpty, type DietStyle, type NutritionGoal, type ProteinLevel } from './goalRecords';
import { standingFrom } from './standing';

/** The coach's look at the last seven days. */
export interface NutritionReview {
  days_logged: number;
  avg_calories: number | null;
  avg_protein_g: number | null;
  protein_pct: number | null;
  on_target_days: number;
  trend_weight_kg: number | null;
  weekly_change_kg: number | null;
  tdee: number;
  confidence: number;
  target_weight_kg: number | null;
  rate_kg_per_week: number | null;
  /** When the trend reaches the target. */
  projected_date: LocalDate | null;
  standing: Standing;
}

export type GoalType = WeightGoal;

export interface NutritionCoaching {
  coaching_enabled: boolean;
  /** Empty until the coach is set up. */
  goal_type: GoalType | '';
  target_weight_kg: number | null;
  /** Negative for somebody who wants to lose weight. */
  rate_kg_per_week: number | null;
  /** What the body burns in a day. */
  tdee: number;
  /** From 0 to 1. */
  tdee_confidence: number;
  trend_weight_kg: number | null;
  /**
   * Its sign gives the direction. `coachLine` draws a level arrow for 0 but none for null.
   */
  weekly_change_kg: number | null;
  /**
   * "arrived" outweighs the goal type in `coachLine`, which then speaks of maintaining.
   */
  standing: Standing;
  logged_days: number;
  weigh_ins: number;
  last_check_in: LocalDate | null;
  /**
   * An answer that names no interval gets 7.
   */
  check_in_interval_days: number;
  goal: NutritionGoal;
}

/**
 * The choices of a setup. Unlike in `NutritionCoaching`, the goal type can't be empty and the rate
 * can't be null, so maintaining needs a number too, such as 0.
 */
export interface CoachSetup {
  goal_type: GoalType;
  target_weight_kg: number | null;
  rate_kg_per_week: number;
  check_in_interval_days: number;
  diet_style: DietStyle;
  protein_level: ProteinLevel;
}

export interface WeightEntry {
  id: string;
  date: LocalDate;
  weight_kg: number;
}

export interface IntakeHistoryDay {
  date: LocalDate;
  calories: number;
  protein_g: number;
}

/** Whether a coach sees what their client eats. */
export interface NutritionSharing {
  has_coach: boolean;
  share: boolean;
}

export function normalizeReview(answer: unknown): NutritionReview {
  const { number, text } = read(answer);
  return {
    days_logged: number('daysLogged'),
    avg_calories: number('avgCalories', null),
    avg_protein_g: number('avgProteinG', null),
    protein_pct: number('proteinPct', null),
    on_target_days: number('onTargetDays'),
    trend_weight_kg: number('trendWeightKg', null),
    weekly_change_kg: number('weeklyChangeKg', null),
    tdee: number('tdee'),
    confidence: number('confidence'),
    target_weight_kg: number('targetWeightKg', null),
    rate_kg_per_week: number('rateKgPerWeek', null),
    projected_date: text('projectedDate', null),
    standing: standingFrom(answer),
  };
}

/** What was chosen stands in the answer's `goal`, what was worked out beside it. */
export function normalizeCoaching(answer: unknown): NutritionCoaching {
  // `number` looks beside the goal and `chosen` inside it, so a field must be read through the one
  // that matches its place in the answer. The standing is worked out from both levels merged: the
  // outer answer is spread last and wins where a name occurs in both, and `Object` turns a missing
  // goal into an empty object.
  const { number, value } = read(answer);
  const chosen = read(value('goal'));
  return {
    coaching_enabled: chosen.flag('coachingEnabled'),
    goal_type: chosen.text('goalType') as GoalType | '',
    target_weight_kg: chosen.number('targetWeightKg', null),
    rate_kg_per_week: chosen.number('rateKgPerWeek', null),
    tdee: number('tdee'),
    tdee_confidence: number('tdeeConfidence'),
    trend_weight_kg: number('trendWeightKg', null),
    weekly_change_kg: number('weeklyChangeKg', null),
    standing: standingFrom({ ...Object(value('goal')), ...Object(answer) }),
    logged_days: number('loggedDays'),
    weigh_ins: number('weighIns'),
    last_check_in: chosen.text('lastCheckIn', null),
    check_in_interval_days: chosen.number('checkInIntervalDays', 7),
    goal: goalOrEmpty(value('goal')),
  };
}

export function normalizeWeight(answer: unknown): WeightEntry {
  const { number, text } = read(answer);
  return { id: text('id'), date: text('date'), weight_kg: number('weightKg') };
}

export function historyDayFrom(answer: unknown): IntakeHistoryDay {
  const { number, text } = read(answer);
  return { date: text('date'), calories: number('calories'), protein_g: number('proteinG') };
}

export function sharingFrom(answer: unknown): NutritionSharing {
  const { flag } = read(answer);
  return { has_coach: flag('hasCoach'), share: flag('share') };
}

/*
 * Prepares a day's nutrients for display: what they are measured by, how each reads against its
 * goal or cap, and which meals brought them. `macroTargets` and `nutrientValues` describe each
 * nutrient as a `BreakdownTarget`, whose `field` is what `breakdown` needs to rank the meals.
 * Everything is computed from the arguments, with no state kept.
 */
import { withDecimals } from '@/core/format';
import { roundHalfUp } from '@/core/numbers';
import { macroColor, nutrientColor } from '@/shell/theme';
import type { Ink } from '@/shell/widgets/look/ink';

import type { DaySummary, DayTarget, NutritionGoal } from '../goalRecords';
import type { Macros, Meal, Micronutrients } from '../records';

/**
 * Calories are left out, being measured in neither of the two units of a `BreakdownTarget`.
 */
export type Nutrient = Exclude<keyof Macros, 'calories'> | keyof Micronutrients;

/** A nutrient whose meals can be looked up. */
export interface BreakdownTarget {
  field: Nutrient;
  label: string;
  unit: 'g' | 'mg';
  color: Ink;
  /** 0 for none. */
  goal: number;
}

/** What the day is measured by: its own target, or else the goal. */
export const targetOf = (summary: DaySummary | null, goal: NutritionGoal | null): DayTarget | NutritionGoal | null =>
  summary?.day_target ?? goal;

/**
 * Calories or protein must be set; carbs or fat alone don't count as a target.
 */
export const hasTargets = (target: Macros | null): target is Macros =>
  target !== null && (target.calories > 0 || target.protein_g > 0);

/**
 * Without a target the three still come out, each with a goal of 0.
 */
export const macroTargets = (target: Macros | null): BreakdownTarget[] => [
  { field: 'protein_g', label: 'Protein', unit: 'g', color: macroColor.protein, goal: target?.protein_g ?? 0 },
  { field: 'carbs_g', label: 'Carbs', unit: 'g', color: macroColor.carbs, goal: target?.carbs_g ?? 0 },
  { field: 'fat_g', label: 'Fat', unit: 'g', color: macroColor.fat, goal: target?.fat_g ?? 0 },
];

export interface NutrientValue extends BreakdownTarget {
  /** With the limit, where there is one. */
  title: string;
  value: string;
  ink: Ink;
}

export function nutrientValues(summary: Micronutrients, goal: NutritionGoal | null): NutrientValue[] {
  // Iron alone keeps a decimal: 2.5 reads "2.5mg", whereas 2.5 of potassium reads "3mg".
  const value = (target: BreakdownTarget, title = target.label, ink: Ink = 'text'): NutrientValue => ({
    ...target,
    title,
    ink,
    value: `${target.field === 'iron_mg' ? withDecimals(summary.iron_mg, 1) : roundHalfUp(summary[target.field as keyof Micronutrients])}${target.unit}`,
  });
  const fiber = goal?.fiber_goal_g ?? 0;
  const sugar = goal?.sugar_cap_g ?? 0;
  const sodium = goal?.sodium_cap_mg ?? 0;
  // Exactly at the cap is not over: with a cap of 50, 50 stays plain and 51 is marked. A cap of 0
  // means none, and without that check any amount would exceed it.
  const isOver = (amount: number, cap: number) => (cap > 0 && amount > cap ? nutrientColor.over : 'text');
  return [
    value(
      { field: 'fiber_g', label: 'Fiber', unit: 'g', color: nutrientColor.fiber, goal: fiber },
      fiber ? `Fiber /${fiber}g` : 'Fiber',
      fiber > 0 && summary.fiber_g >= fiber ? nutrientColor.fiber : 'text',
    ),
    value(
      { field: 'sugar_g', label: 'Sugar', unit: 'g', color: nutrientColor.sugar, goal: sugar },
      sugar ? `Sugar ≤${sugar}g` : 'Sugar',
      isOver(summary.sugar_g, sugar),
    ),
    value(
      { field: 'sat_fat_g', label: 'Saturated fat', unit: 'g', color: nutrientColor.saturatedFat, goal: 0 },
      'Sat fat',
    ),
    value(
      { field: 'sodium_mg', label: 'Sodium', unit: 'mg', color: nutrientColor.sodium, goal: sodium },
      sodium ? `Sodium ≤${sodium}` : 'Sodium',
      isOver(summary.sodium_mg, sodium),
    ),
    value({ field: 'potassium_mg', label: 'Potassium', unit: 'mg', color: nutrientColor.potassium, goal: 0 }),
    value({ field: 'calcium_mg', label: 'Calcium', unit: 'mg', color: nutrientColor.calcium, goal: 0 }),
    value({ field: 'iron_mg', label: 'Iron', unit: 'mg', color: nutrientColor.iron, goal: 0 }),
  ];
}

/**
 * Grams keep one decimal and milligrams none: 40.25 becomes "40.3g" and 0.5 becomes "1mg".
 */
export const writeAmount = (amount: number, unit: 'g' | 'mg'): string =>
  `${roundHalfUp(amount, unit === 'g' ? 1 : 0)}${unit}`;

export interface BreakdownRow {
  id: string;
  name: string;
  amount: number;
  /** Of the day, in percent. */
  share: number;
  /** Compared with the largest. */
  part: number;
}

/** What each meal brought, the largest first. */
export function breakdown(meals: readonly Meal[], field: Nutrient): { rows: BreakdownRow[]; total: number } {
  // `filter` makes a new array, so sorting leaves the caller's `meals` in order. Dropping the
  // zeros also means that wherever there is a row, both divisors below are above 0.
  const eaten = meals.filter((meal) => meal[field] > 0).sort((a, b) => b[field] - a[field]);
  const total = eaten.reduce((sum, meal) => sum + meal[field], 0);
  // With 30.25 g and 10 g the shares are 75 and 25, the parts 1 and about 0.33. Rounded shares
  // needn't add up to 100: three equal meals get 33 each.
  const rows = eaten.map(({ id, name, [field]: amount }) => ({
    id,
    name,
    amount,
    share: roundHalfUp((amount / total) * 100),
    part: amount / eaten[0]![field],
  }));
  return { rows, total };
}

import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';

import { type Macros, type Micronutrients, normalizeMacros, normalizeMicros } from './records';

export type DietStyle = 'balanced' | 'low_fat' | 'low_carb' | 'keto' | 'high_protein';

export type ProteinLevel = 'low' | 'moderate' | 'high' | 'extra_high';

export type DayMode = 'normal' | 'light' | 'fast' | 'custom' | 'training';

/** By the number of the weekday: "0" is Monday. One that is missing is a normal day. */
export type WeekdayPlan = Record<string, { mode: DayMode; calories?: number }>;

/** What somebody wants to eat on a day. 0 stands for no target. */
export interface NutritionGoal extends Macros {
  diet_style: DietStyle;
  protein_level: ProteinLevel;
  weekday_plan: WeekdayPlan;
  fast_day_calories: number;
  training_day_boost: number;
  fiber_goal_g: number;
  sugar_cap_g: number;
  sodium_cap_mg: number;
  target_weight_kg?: number | null;
}

/** What one may change of it. */
export type GoalChanges = Partial<Omit<NutritionGoal, 'target_weight_kg'>>;

/** The target of one day, which may differ from the goal. */
export interface DayTarget extends Macros {
  mode: DayMode;
  /** For the badge of the day; empty for none. */
  label: string;
}

export interface DaySummary extends Macros, Micronutrients {
  date: LocalDate;
  meal_count: number;
  water_glasses: number;
  goal: NutritionGoal;
  day_target: DayTarget | null;
}

export function normalizeWeekdayPlan(answer: unknown): WeekdayPlan {
  const days = Object.entries(Object(answer) as Record<string, unknown>).map(([weekday, day]) => {
    const { number, text } = read(day);
    // Earlier versions have saved 0 for days that had no figure of their own.
    const calories = number('calories');
    return [weekday, { mode: text('mode', 'normal'), ...(calories > 0 && { calories }) }];
  });
  return Object.fromEntries(days) as WeekdayPlan;
}

export function normalizeGoal(answer: unknown): NutritionGoal {
  const { number, text, value } = read(answer);
  return {
    ...normalizeMacros(answer),
    diet_style: text('dietStyle', 'balanced') as DietStyle,
    protein_level: text('proteinLevel', 'moderate') as ProteinLevel,
    weekday_plan: normalizeWeekdayPlan(value('weekdayPlan')),
    fast_day_calories: number('fastDayCalories', 550),
    training_day_boost: number('trainingDayBoost'),
    fiber_goal_g: number('fiberGoalG'),
    sugar_cap_g: number('sugarCapG'),
    sodium_cap_mg: number('sodiumCapMg'),
    target_weight_kg: number('targetWeightKg', null),
  };
}

export function emptyGoal(): NutritionGoal {
  const { target_weight_kg: _, ...goal } = normalizeGoal({});
  return goal;
}

/** The goal may come in a list; null for somebody who has none. */
export function goalFrom(answer: unknown): NutritionGoal | null {
  const goal: unknown = Array.isArray(answer) ? answer[0] : answer;
  return goal ? normalizeGoal(goal) : null;
}

export const goalOrEmpty = (answer: unknown) => (answer ? normalizeGoal(answer) : emptyGoal());

export function normalizeDayTarget(answer: unknown): DayTarget | null {
  if (!answer) return null;
  const { text } = read(answer);
  return { ...normalizeMacros(answer), mode: text('mode', 'normal') as DayMode, label: text('label') };
}

export function normalizeSummary(answer: unknown): DaySummary {
  const { number, text, value } = read(answer);
  return {
    date: text('date'),
    ...normalizeMacros(answer),
    ...normalizeMicros(answer),
    meal_count: number('mealCount'),
    water_glasses: number('waterGlasses'),
    goal: goalOrEmpty(value('goal')),
    day_target: normalizeDayTarget(value('dayTarget')),
  };
}

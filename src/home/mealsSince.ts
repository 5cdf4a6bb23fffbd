import type { LocalDate } from '@/core/localDate';
import { alsoChanges } from '@/core/queue/defineAction';
import type { Meal, MealDraft } from '@/nutrition/records';
import { useNutritionStore } from '@/nutrition/store';
import { eatenOn } from '@/nutrition/sync/days';
import { queueMeal, queueMealDelete, queueMealUpdate, type NewMeal } from '@/nutrition/sync/mealActions';

import type { HomeSummary } from './summary';

export interface KnownHome {
  /** Null until the server has answered for this day, if only as the device keeps it. */
  summary: HomeSummary | null;
  /** Logged on this device since then, by the names that it gave them. */
  mealsSince: Readonly<Record<string, MealDraft>>;
  /**
   * Only the diary can tell what was eaten: the summary is as the device kept it, or meals were changed since then, or
   * have been counted though their answer got lost.
   */
  needsDiary: boolean;
}

const editMeal = { change: (shown: KnownHome) => ({ ...shown, needsDiary: true }) };

const withMealSince = (shown: KnownHome, { clientId, meal }: NewMeal): KnownHome => ({
  ...shown,
  mealsSince: { ...shown.mealsSince, [clientId]: meal },
});

/** Who eats without reception sees it on Home too, not only in the diary. */
export const mealLayers = [
  alsoChanges<KnownHome, NewMeal, Meal | null>(queueMeal, {
    change: (shown, added, { untried }) => ({
      ...withMealSince(shown, added),
      needsDiary: shown.needsDiary || !untried,
    }),
    refused: withMealSince,
  }),
  alsoChanges(queueMealUpdate, editMeal),
  alsoChanges(queueMealDelete, editMeal),
];

/** The summary of `today`, with what it hasn't counted yet. */
export function withMealsSince({ summary, mealsSince, needsDiary }: KnownHome, today?: LocalDate): HomeSummary | null {
  if (!summary?.nutrition || !today) return summary;
  const { nutrition } = summary;
  const eaten = needsDiary ? eatenOn(useNutritionStore.getState().days, today) : null;
  if (eaten) {
    return { ...summary, nutrition: { ...nutrition, todayCalories: eaten.calories, todayProteinG: eaten.protein_g } };
  }
  const meals = Object.values(mealsSince).filter(({ date }) => date === today);
  if (meals.length === 0) return summary;
  return {
    ...summary,
    nutrition: {
      ...nutrition,
      todayCalories: meals.reduce((sum, { calories }) => sum + calories, nutrition.todayCalories),
      todayProteinG: meals.reduce((sum, { protein_g }) => sum + protein_g, nutrition.todayProteinG),
    },
  };
}

import type { LocalDate } from '@/core/localDate';
import { alsoChanges } from '@/core/queue/defineAction';
import type { Meal, MealDraft } from '@/nutrition/records';
import { queueMeal, type NewMeal } from '@/nutrition/sync/mealActions';

import type { HomeSummary } from './summary';

export interface KnownHome {
  /** Null until the server has answered for this day, if only as the device keeps it. */
  summary: HomeSummary | null;
  /** Logged on this device since then, by the names that it gave them. */
  mealsSince: Readonly<Record<string, MealDraft>>;
}

/** Who eats without reception sees it on Home too, not only in the diary. */
export const logMeal = alsoChanges<KnownHome, NewMeal, Meal | null>(queueMeal, {
  change: (shown, { clientId, meal }) => ({ ...shown, mealsSince: { ...shown.mealsSince, [clientId]: meal } }),
});

/** The summary of `today`, with what it hasn't counted yet. */
export function withMealsSince({ summary, mealsSince }: KnownHome, today?: LocalDate): HomeSummary | null {
  const meals = Object.values(mealsSince).filter(({ date }) => date === today);
  if (!summary?.nutrition || meals.length === 0) return summary;
  const { todayCalories, todayProteinG } = summary.nutrition;
  return {
    ...summary,
    nutrition: {
      ...summary.nutrition,
      todayCalories: meals.reduce((sum, { calories }) => sum + calories, todayCalories),
      todayProteinG: meals.reduce((sum, { protein_g }) => sum + protein_g, todayProteinG),
    },
  };
}

import type { LocalDate } from '@/core/localDate';

import { useNutritionStore } from '../store';

/** What fails leaves what is known on the screen. */
export async function loadDay(day: LocalDate): Promise<void> {
  const { fetchMeals, fetchSummary } = useNutritionStore.getState();
  await Promise.allSettled([fetchMeals(day), fetchSummary(day)]);
}

/** What is the same on every day. */
export async function loadFrame(): Promise<void> {
  const { fetchCoaching, fetchGoal, fetchSlots } = useNutritionStore.getState();
  await Promise.allSettled([fetchSlots(), fetchGoal(), fetchCoaching()]);
}

/** After a change that the server has made to a day. Another one, to which somebody has gone on, is left alone. */
export async function reloadDay(day: LocalDate): Promise<void> {
  if (useNutritionStore.getState().mealsDate === day) await loadDay(day);
}

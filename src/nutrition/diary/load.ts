import type { LocalDate } from '@/core/localDate';

import { loadOwnFoods } from '../search/loadOwnFoods';
import { useNutritionStore } from '../store';

/** What fails leaves what is known on the screen. */
export async function loadDay(day: LocalDate): Promise<void> {
  const { fetchMeals, fetchSummary } = useNutritionStore.getState();
  await Promise.allSettled([fetchMeals(day), fetchSummary(day)]);
}

/** What is the same on every day. */
export async function loadFrame(): Promise<void> {
  const { fetchCoaching, fetchGoal, fetchSlots, known } = useNutritionStore.getState();
  await Promise.allSettled([fetchSlots(), fetchGoal(), fetchCoaching()]);
  // The shop may have no reception: the device has the usual foods before somebody looks for them there.
  if (!known.savedMeals) await loadOwnFoods();
}

/** After a change that the server has made to a day. Another one, to which somebody has gone on, is left alone. */
export async function reloadDay(day: LocalDate): Promise<void> {
  if (useNutritionStore.getState().mealsDate === day) await loadDay(day);
}

import type { RecentFood } from '../foodRecords';
import { useNutritionStore } from '../store';

/** Gets what food search begins with. What can't be loaded is left out. */
export async function loadOwnFoods(onRecent: (foods: RecentFood[]) => void = () => {}): Promise<void> {
  const store = useNutritionStore.getState();
  await Promise.allSettled([
    store.fetchRecentFoods(onRecent),
    store.fetchSavedMeals(),
    store.fetchTemplates(),
    store.fetchRecipes(),
    store.fetchSlots(),
  ]);
}

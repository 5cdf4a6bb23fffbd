import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/client';

interface NutritionActions {
  /** Changes the daily targets, or what they are reckoned from. */
  updateGoal(fields: { diet_style?: string }): Promise<void>;
}

export const useNutritionStore = createAccountStore<object, NutritionActions>({}, () => ({
  async updateGoal(fields) {
    await client.post('/api/nutrition/goals/', fields);
  },
}));

import type { AccountStoreAccess } from '@/core/accountStore';

import type { NutritionStore } from './types';

/** After a change of the goal: a day of training or fasting has a target of its own, which follows from it. */
export function renewDayTarget({ get, isCurrent }: AccountStoreAccess<NutritionStore>): void {
  const { fetchSummary, mealsDate } = get();
  if (mealsDate !== null && isCurrent()) fetchSummary(mealsDate).catch(() => {});
}

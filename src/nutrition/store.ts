import { createAccountStore } from '@/core/accountStore';

import { createAnswers, noAnswers } from './sync/answers';
import { createCoach } from './sync/coach';
import { createDiary, noDay } from './sync/diary';
import { foodActions } from './sync/foods';
import { createSections } from './sync/sections';
import { createTargets } from './sync/targets';
import type { NutritionActions, NutritionState } from './sync/types';
import { createVault, queueSavedMeal } from './sync/vault';
import { queueWeighIn } from './sync/weighIns';

/** What the viewer eats, wants to eat and keeps to log again. Meals, water and weigh-ins reach the server through the queue. */
export const useNutritionStore = createAccountStore<NutritionState, NutritionActions>(
  { ...noAnswers, ...noDay },
  (access) => {
    const answers = createAnswers(access, [queueSavedMeal, queueWeighIn]);
    return {
      ...createDiary(access),
      ...createTargets(access, answers),
      ...createCoach(access, answers),
      ...createSections(access, answers),
      ...createVault(access, answers),
      ...foodActions,
    };
  },
);

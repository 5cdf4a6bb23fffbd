import { client } from '@/core/api/client';
import { eachOf } from '@/core/api/paging';

import {
  exerciseSummaryFrom,
  historyPointFrom,
  nutritionProgressFrom,
  runningProgressFrom,
  suggestionFrom,
  weightProgressFrom,
} from '../progressRecords';
import type { ProgressActions } from './types';

async function ask(about: string, clientId?: number, exerciseId?: string): Promise<object> {
  const params = { exercise_id: exerciseId, client_id: clientId || undefined };
  return (await client.get<object>(`/api/coaching/progress/${about}/`, { params })).data;
}

/** What somebody has done, as the server sums it up. */
export const progressActions: ProgressActions = {
  loadProgressExercises: async (clientId) => eachOf(await ask('exercises', clientId), exerciseSummaryFrom),
  loadProgressHistory: async (exerciseId, clientId) =>
    eachOf(await ask('history', clientId, exerciseId), historyPointFrom),
  loadProgressSuggestion: async (exerciseId, clientId) => suggestionFrom(await ask('suggest', clientId, exerciseId)),
  loadWeightProgress: async (clientId) => weightProgressFrom(await ask('weight', clientId)),
  loadRunningProgress: async (clientId) => runningProgressFrom(await ask('running', clientId)),
  loadNutritionProgress: async (clientId) => nutritionProgressFrom(await ask('nutrition', clientId)),
};

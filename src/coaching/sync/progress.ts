import { client } from '@/core/client';

import { exerciseSummaryFrom, historyPointFrom, suggestionFrom } from '../progressRecords';
import { eachOf } from '../records';
import type { ProgressActions } from './types';

const PROGRESS_PATH = '/api/coaching/progress/';

/** What somebody has logged, as the server sums it up. */
export const progressActions: ProgressActions = {
  async loadProgressExercises(clientId) {
    const { data } = await client.get(`${PROGRESS_PATH}exercises/`, { params: { client_id: clientId } });
    return eachOf(data, exerciseSummaryFrom);
  },
  async loadProgressHistory(exerciseId, clientId) {
    const params = { exercise_id: exerciseId, client_id: clientId };
    const { data } = await client.get(`${PROGRESS_PATH}history/`, { params });
    return eachOf(data, historyPointFrom);
  },
  async loadProgressSuggestion(exerciseId, clientId) {
    const params = { exercise_id: exerciseId, client_id: clientId };
    const { data } = await client.get<object>(`${PROGRESS_PATH}suggest/`, { params });
    return suggestionFrom(data);
  },
};

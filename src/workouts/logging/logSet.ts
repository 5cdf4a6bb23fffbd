import { CACHE_TTL } from '@/core/cache/jsonCache';
import { keep } from '@/core/cache/readThrough';
import { ApiRequestError, client } from '@/core/api/client';
import { defineAction } from '@/core/queue/defineAction';
import { isGivenUp } from '@/core/queue/rules';

import type { WorkoutSetAction } from './records';
import { withAnswer, withLoggedSet, withSession, type Sessions } from './sessionChanges';
import { sessionKey } from './sessionRequests';

const KIND = 'workout.set';
const GONE = 404;

/**
 * Logs one set for its day, now or when the server can be reached again. A refused one stays in the queue as failed,
 * where the set's row finds it with the reason.
 */
export const logSet = defineAction<WorkoutSetAction, Sessions, object | null>(KIND, {
  strategy: 'replace',
  // With the day: who trains two days without reception has trained on both.
  dedupeKey: ({ workoutId, workoutExerciseId, setNumber, date }) =>
    `${KIND}:${workoutId}:${workoutExerciseId}:${setNumber}:${date}`,
  keepsRefused: true,
  async send(action) {
    try {
      const { data } = await client.post<object>('/api/workout-session-sets/', action);
      keep(sessionKey(action.workoutId, action.date), data, CACHE_TTL.day);
      return data;
    } catch (error) {
      // The exercise has left the workout since, and its sets with it.
      if (error instanceof ApiRequestError && error.response?.status === GONE) return null;
      throw error;
    }
  },
  change: (shown, { workoutId, date, ...set }, entry) =>
    isGivenUp(entry) ? shown : withSession(shown, { workoutId, date }, (session) => withLoggedSet(session, set)),
  reconcile: (saved, answer, { workoutId, date }) => (answer ? withAnswer(saved, workoutId, date, answer) : saved),
});

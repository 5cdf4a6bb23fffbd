import { client } from '@/core/api/client';
import { defineAction } from '@/core/queue/defineAction';
import { isGivenUp } from '@/core/queue/rules';

import { isExerciseGone } from '../sync/gone';
import type { WorkoutSetAction } from './records';
import { withAnswer, withLoggedSet, withSession, type Sessions } from './sessionChanges';
import { keepChanged } from './sessionRequests';

const KIND = 'workout.set';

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
  async send(action, isCurrent) {
    const { workoutId, date, ...set } = action;
    try {
      const { data } = await client.post<object>('/api/workout-session-sets/', action);
      if (!isCurrent()) return data;
      return await keepChanged({ workoutId, date }, data, (session) => withLoggedSet(session, set));
    } catch (error) {
      // Its sets have left the workout with it.
      if (isCurrent() && (await isExerciseGone(error, action))) return null;
      throw error;
    }
  },
  change: (shown, { workoutId, date, ...set }, entry) =>
    isGivenUp(entry) ? shown : withSession(shown, { workoutId, date }, (session) => withLoggedSet(session, set)),
  reconcile: (saved, answer, { workoutId, date }) => (answer ? withAnswer(saved, workoutId, date, answer) : saved),
});

import { client } from '@/core/api/client';
import { defineAction } from '@/core/queue/defineAction';

import { isExerciseGone } from '../sync/gone';
import { trainingOfWorkout } from '../sync/paths';
import type { WorkoutSetAction } from './records';
import { withAnswer, withLoggedSet, withSession, type Sessions } from './sessionChanges';
import { keepChanged, SETS_PATH } from './sessionRequests';

const KIND = 'workout.set';

// With the day: who trains two days without reception has trained on both.
const keyOf = ({ workoutId, workoutExerciseId, setNumber, date }: WorkoutSetAction) =>
  `${KIND}:${workoutId}:${workoutExerciseId}:${setNumber}:${date}`;

/** The set was ticked off or opened once more while this waited for its next try. */
const isOvertaken = (action: WorkoutSetAction): boolean =>
  logSet.waiting().filter(({ dedupeKey }) => dedupeKey === keyOf(action)).length > 1;

/**
 * Logs one set for its day, now or when the server can be reached again. A refused one stays in the queue as failed,
 * where the set's row finds it with the reason.
 */
export const logSet = defineAction<WorkoutSetAction, Sessions, object | null>(KIND, {
  strategy: 'replace',
  dedupeKey: keyOf,
  subject: trainingOfWorkout,
  keepsRefused: true,
  async send(action, isCurrent) {
    if (isOvertaken(action)) return null;
    const { workoutId, date, ...set } = action;
    try {
      const { data } = await client.post<object>(SETS_PATH, action);
      if (!isCurrent()) return data;
      return await keepChanged({ workoutId, date }, data, (session) => withLoggedSet(session, set));
    } catch (error) {
      // The exercise has left the workout, and this set with it.
      if (isCurrent() && (await isExerciseGone(error, action))) return null;
      throw error;
    }
  },
  change: (shown, { workoutId, date, ...set }) =>
    withSession(shown, { workoutId, date }, (session) => withLoggedSet(session, set)),
  reconcile: (saved, answer, { workoutId, date }) => (answer ? withAnswer(saved, workoutId, date, answer) : saved),
});

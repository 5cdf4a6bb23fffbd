import { client, stopOthers } from '@/core/api/client';
import type { LocalDate } from '@/core/localDate';
import { defineAction } from '@/core/queue/defineAction';

import { trainingOfWorkout } from '../sync/paths';
import { normalizeSession } from './records';
import { isOfDay, withAnswer, withEverySetDone, type Sessions } from './sessionChanges';
import { keepChanged, SESSIONS_PATH, SETS_PATH } from './sessionRequests';
import { trainingDate } from './trainingDay';

export interface WorkoutCompleteAction {
  workoutId: string;
  /** The local day on which the workout was finished. */
  date: LocalDate;
}

export const WORKOUT_COMPLETE = 'workout.complete';

/** Finishing does every set of the workout, so that the list shows them ticked off. */
export const complete = defineAction<WorkoutCompleteAction, Sessions, object>(WORKOUT_COMPLETE, {
  strategy: 'replace',
  dedupeKey: ({ workoutId, date }) => `${WORKOUT_COMPLETE}:${workoutId}:${date}`,
  subject: trainingOfWorkout,
  keepsRefused: true,
  change(shown, { workoutId, date }) {
    const session = shown[workoutId];
    return session?.date === date ? { ...shown, [workoutId]: withEverySetDone(session) } : shown;
  },
  async send({ workoutId, date }, isCurrent) {
    const { data } = await client.post<object>(SESSIONS_PATH, { workoutId, date, complete: true });
    if (!isCurrent()) return data;
    if (!isOfDay(data, date)) return keepChanged({ workoutId, date }, data, withEverySetDone);
    const session = normalizeSession(data);
    // A server may count the end once a day. What was added since then is ticked off set by set.
    for (const { workoutExerciseId, setNumber, reps, weightKg, isCompleted } of session.sets) {
      if (isCompleted) continue;
      stopOthers(isCurrent);
      await client.post(SETS_PATH, {
        workoutId,
        workoutExerciseId,
        setNumber,
        date,
        reps,
        weightKg,
        isCompleted: true,
      });
    }
    return keepChanged({ workoutId, date }, withEverySetDone(session), withEverySetDone);
  },
  reconcile: (saved, answer, { workoutId, date }) => withAnswer(saved, workoutId, date, answer),
});

/** Finishes a workout for today, now or when the server can be reached again. Resolves once the device keeps that. */
export async function completeWorkout(workoutId: string): Promise<void> {
  await complete({ workoutId, date: trainingDate() });
}

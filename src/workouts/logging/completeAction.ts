import { client, stopOthers } from '@/core/api/client';
import type { LocalDate } from '@/core/localDate';
import { defineAction } from '@/core/queue/defineAction';

import { trainingOfWorkout } from '../sync/paths';
import { normalizeSession } from './records';
import { isOfDay, withAnswer, withEverySetDone, type Sessions } from './sessionChanges';
import { keepChanged, SESSIONS_PATH } from './sessionRequests';
import { trainingDate } from './trainingDay';

export interface WorkoutCompleteAction {
  workoutId: string;
  /** The local day on which the workout was finished. */
  date: LocalDate;
}

export const WORKOUT_COMPLETE = 'workout.complete';

type SendFirst = (workoutId: string, isCurrent: () => boolean) => Promise<void>;
const earlier = new Set<SendFirst>();

/**
 * For what else waits to be sent about a workout: the training gets the sets that the workout has by then. The queue alone
 * keeps no order between actions of different kinds.
 */
export const sendBeforeCompletion = (send: SendFirst): unknown => earlier.add(send);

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
    for (const send of earlier) await send(workoutId, isCurrent);
    stopOthers(isCurrent);
    const { data } = await client.post<object>(SESSIONS_PATH, { workoutId, date, complete: true });
    if (!isCurrent()) return data;
    const answer = isOfDay(data, date) ? withEverySetDone(normalizeSession(data)) : data;
    return keepChanged({ workoutId, date }, answer, withEverySetDone);
  },
  reconcile: (saved, answer, { workoutId, date }) => withAnswer(saved, workoutId, date, answer),
});

/** Finishes a workout for today, now or when the server can be reached again. Resolves once the device keeps that. */
export async function completeWorkout(workoutId: string): Promise<void> {
  await complete({ workoutId, date: trainingDate() });
}

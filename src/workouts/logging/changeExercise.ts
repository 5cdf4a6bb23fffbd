import { cacheKeyForRequest, deleteJsonCache } from '@/core/cache/jsonCache';
import { client, stopOthers } from '@/core/api/client';
import { read } from '@/core/api/fields';
import type { LocalDate } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';
import { defineAction } from '@/core/queue/defineAction';
import type { OutboxEntry } from '@/core/queue/records';
import { isGivenUp } from '@/core/queue/rules';
import { useSocialOutbox, waitingActions } from '@/core/queue/state';

import { expireAnswer } from '../sync/cache';
import { pathOf, trainingOfWorkout } from '../sync/paths';
import { isServerSession } from './records';
import {
  isOfDay,
  withAnswer,
  withExerciseValue,
  withSession,
  type ExerciseSessionPatch,
  type Sessions,
} from './sessionChanges';
import { keepChanged, keptSession, requestSession, SESSION_LIMIT, SESSIONS_PATH } from './sessionRequests';

export interface ExerciseChange {
  workoutId: string;
  workoutExerciseId: string;
  /** The day of the training. */
  date: LocalDate;
  patch: ExerciseSessionPatch;
}

const KIND = 'workout.exerciseValue';

// No change takes the place of an earlier one, which may have been for the workout while this is for the day.
const keyOf = ({ workoutId, workoutExerciseId }: ExerciseChange) => `${KIND}:${workoutId}:${workoutExerciseId}`;

function takeUsualRest(defaultWorkoutRestSec: number): void {
  useProfileStore.setState({ defaultWorkoutRestSec });
  deleteJsonCache(cacheKeyForRequest('/api/me/')).catch((error: unknown) =>
    logFailure('The kept profile could not be dropped', error),
  );
}

/** Changes one value for all sets of an exercise, now or when the server can be reached again. */
export const changeExercise = defineAction<ExerciseChange, Sessions, object>(KIND, {
  dedupeKey: keyOf,
  subject: trainingOfWorkout,
  keepsRefused: true,
  async send(change, isCurrent) {
    const { workoutId, workoutExerciseId, date, patch } = change;
    const check = () => {
      stopOthers(isCurrent);
    };
    if (patch.saveAsDefault) await expireAnswer(pathOf(workoutId));
    check();
    const answer = await requestSession(workoutId, date);
    // Some servers only know the session of their own day. It will do as long as nothing was logged on this one.
    const known = isOfDay(answer, date) ? undefined : await keptSession(workoutId, date);
    const sessionId = known && isServerSession(known) ? known.sessionId : read(answer).text('sessionId');
    check();
    const path = `${SESSIONS_PATH}${sessionId}/exercise-items/${workoutExerciseId}/`;
    const { data } = await client.put<object>(path, patch, SESSION_LIMIT);
    if (!isCurrent()) return data;
    const session = await keepChanged({ workoutId, date }, data, (before) => ({
      ...withExerciseValue(before, workoutExerciseId, patch),
      sessionId,
    }));
    if (!isCurrent()) return data;
    if (patch.saveAsDefault) await expireAnswer(pathOf(workoutId));
    if (patch.restSec !== undefined) takeUsualRest(patch.restSec);
    return session;
  },
  change: (shown, change) =>
    withSession(shown, change, (session) => withExerciseValue(session, change.workoutExerciseId, change.patch)),
  reconcile: (saved, answer, { workoutId, date }) => withAnswer(saved, workoutId, date, answer),
});

const givesRest = (entry: OutboxEntry): boolean =>
  entry.kind === KIND && !isGivenUp(entry) && (entry.payload as ExerciseChange).patch.restSec !== undefined;

/** The viewer's rest after every set: the one chosen last, also while the server hasn't heard of it. */
export function useUsualRestSec(): number {
  const saved = useProfileStore((profile) => profile.defaultWorkoutRestSec);
  const chosen = useSocialOutbox((outbox) => waitingActions(outbox).findLast(givesRest)) as
    OutboxEntry<ExerciseChange> | undefined;
  return chosen?.payload.patch.restSec ?? saved;
}

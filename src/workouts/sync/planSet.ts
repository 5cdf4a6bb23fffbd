import { ApiRequestError, client } from '@/core/api/client';
import { defineAction } from '@/core/queue/defineAction';
import { isGivenUp } from '@/core/queue/rules';

import { keepPlannedSet } from '../logging/sessionRequests';
import type { TemplateSet } from '../records';
import { expireAnswer } from './cache';
import { withItems, type KnownWorkouts } from './known';
import { pathOf } from './paths';
import { withTemplateSet } from './targets';

export interface PlannedSet extends TemplateSet {
  workoutId: string;
  workoutExerciseId: string;
}

const KIND = 'workout.plannedSet';
const GONE = 404;

/**
 * Saves what was entered for a set, whenever there is a connection. A refused one stays in the queue as failed, where
 * the set's row finds it with the reason.
 */
export const planSet = defineAction<PlannedSet, KnownWorkouts>(KIND, {
  strategy: 'replace',
  dedupeKey: ({ workoutId, workoutExerciseId, setNumber }) => `${KIND}:${workoutId}:${workoutExerciseId}:${setNumber}`,
  keepsRefused: true,
  change: (shown, { workoutId, workoutExerciseId, ...set }, entry) =>
    isGivenUp(entry) ? shown : withItems(shown, workoutId, (items) => withTemplateSet(items, workoutExerciseId, set)),

  async send(planned, isCurrent) {
    const { workoutId, workoutExerciseId, setNumber, reps, weightKg } = planned;
    const path = pathOf(workoutId);
    // Before, since the app may be closed in the middle of it, and after, since somebody may have read it meanwhile.
    await expireAnswer(path);
    if (!isCurrent()) throw new Error('Somebody else has signed in.');
    const set = `${path}exercise-items/${workoutExerciseId}/template-sets/${setNumber}/`;
    await client.put(set, { reps, weight_kg: weightKg }).catch((error: unknown) => {
      // The exercise has left the workout since, and its sets with it.
      if (!(error instanceof ApiRequestError && error.response?.status === GONE)) throw error;
    });
    if (isCurrent()) await Promise.all([expireAnswer(path), keepPlannedSet(planned)]);
  },
});

import { client } from '@/core/api/client';
import { defineAction } from '@/core/queue/defineAction';

import { keepPlannedSet } from '../logging/sessionRequests';
import type { TemplateSet } from '../records';
import { expireAnswer } from './cache';
import { isExerciseGone } from './gone';
import { withItems, type KnownWorkouts } from './known';
import { pathOf, trainingOfWorkout } from './paths';
import { withTemplateSet } from './targets';

export interface PlannedSet extends TemplateSet {
  workoutId: string;
  workoutExerciseId: string;
}

const KIND = 'workout.plannedSet';

/**
 * Saves what was entered for a set, whenever there is a connection. A refused one stays in the queue as failed, where
 * the set's row finds it with the reason.
 */
export const planSet = defineAction<PlannedSet, KnownWorkouts>(KIND, {
  strategy: 'replace',
  dedupeKey: ({ workoutId, workoutExerciseId, setNumber }) => `${KIND}:${workoutId}:${workoutExerciseId}:${setNumber}`,
  subject: trainingOfWorkout,
  keepsRefused: true,
  change: (shown, { workoutId, workoutExerciseId, ...set }) =>
    withItems(shown, workoutId, (items) => withTemplateSet(items, workoutExerciseId, set)),

  async send(planned, isCurrent) {
    const { workoutId, workoutExerciseId, setNumber, reps, weightKg } = planned;
    const path = pathOf(workoutId);
    // The kept workout is outdated from now on, also if the app is closed in the middle of this. Below it is so once more,
    // since somebody may have read it meanwhile.
    await expireAnswer(path);
    if (!isCurrent()) throw new Error('Somebody else has signed in.');
    const values = { reps, weight_kg: weightKg };
    try {
      await client.put(`${path}exercise-items/${workoutExerciseId}/template-sets/${setNumber}/`, values);
    } catch (error) {
      // The exercise has left the workout, and this set with it.
      if (!isCurrent() || !(await isExerciseGone(error, planned))) throw error;
    }
    if (isCurrent()) await Promise.all([expireAnswer(path), keepPlannedSet(planned)]);
  },
});

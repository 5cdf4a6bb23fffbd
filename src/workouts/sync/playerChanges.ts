import { alsoChanges } from '@/core/queue/defineAction';

import type { SavedChanges, WorkoutChanges } from '../player/changeWorkout';
import { normalizeWorkoutExerciseItem, numbered } from '../records';
import { withItems, withWorkoutDetail, type KnownWorkouts } from './known';

export const PLAYER_CHANGES = 'workout.changes';

/**
 * The workouts show what was added in the player, also while it waits for a connection. A try whose answer was lost may
 * have brought it to the server already.
 */
export const showPlayerChanges = alsoChanges<KnownWorkouts, WorkoutChanges, SavedChanges | null>(
  { kind: PLAYER_CHANGES },
  {
    change: (shown, { id, exercises }) =>
      withItems(shown, id, (items) => {
        const isOfWorkout = (itemId: string) => exercises.some(({ workoutExerciseId }) => workoutExerciseId === itemId);
        /** What the player didn't have from the workout. */
        const others = items.filter(({ workoutExerciseId: itemId }) => !itemId || !isOfWorkout(itemId));
        const added = exercises.filter(
          ({ workoutExerciseId, isDraft, exercise }) =>
            !workoutExerciseId && !isDraft && !others.some(({ name }) => name === exercise.name),
        );
        return added.length > 0 ? numbered([...items, ...added.map(normalizeWorkoutExerciseItem)]) : items;
      }),
    reconcile: (saved, answer) => (answer ? withWorkoutDetail(saved, String(answer.detail.id), answer.detail) : saved),
  },
);

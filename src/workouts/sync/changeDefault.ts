import { alsoChanges } from '@/core/queue/defineAction';

import { changeExercise, type ExerciseChange } from '../logging/changeExercise';
import { withItems, type KnownWorkouts } from './known';
import { withValueOfAllSets } from './targets';

/** A value that was changed while training, and that the workout shall have from now on. */
export const changeDefault = alsoChanges<KnownWorkouts, ExerciseChange, object>(changeExercise, {
  change: (shown, { workoutId, workoutExerciseId, patch }) =>
    patch.saveAsDefault
      ? withItems(shown, workoutId, (items) => withValueOfAllSets(items, workoutExerciseId, patch))
      : shown,
});

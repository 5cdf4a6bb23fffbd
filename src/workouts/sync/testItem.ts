import { normalizeWorkoutExerciseItem, type WorkoutExerciseItem } from '../records';

/** For tests: the exercise `id` in a workout; without an item id the server has not heard of it yet. */
export const itemOf = (
  id: string,
  workoutExerciseId?: string,
  values: Partial<WorkoutExerciseItem> = {},
): WorkoutExerciseItem => ({
  ...normalizeWorkoutExerciseItem({ id: workoutExerciseId, exercise: { id, name: id } }),
  ...values,
});

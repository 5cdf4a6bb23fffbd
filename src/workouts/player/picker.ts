import { router } from 'expo-router';

import { UNKNOWN_TITLE, type CurrentExercise } from './currentExercise';

/** Goes to choose exercises for the workout, which are added or, with `replace`, take the current one's place. */
export function openExercisePicker(workoutId: string, current: CurrentExercise, replace = false): void {
  const { entry, title, isOpen } = current;
  const suggestedTitle = title === UNKNOWN_TITLE ? '' : title;
  const params: Record<string, string> = { id: workoutId, suggestedTitle, returnTo: 'player' };
  if (replace && entry) {
    if (entry.workoutExerciseId) params.replaceWorkoutExerciseId = entry.workoutExerciseId;
    if (isOpen && entry.exerciseId) params.replaceExerciseId = entry.exerciseId;
    if (suggestedTitle) params.replaceTitle = suggestedTitle;
  }
  router.push({ pathname: '/workouts/[id]/add-exercises', params: { ...params, id: workoutId } });
}

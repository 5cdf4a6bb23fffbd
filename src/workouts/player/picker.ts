import { router } from 'expo-router';

import { UNKNOWN_TITLE, type CurrentExercise } from './currentExercise';
import type { Player } from './state';

/** Goes to choose exercises for the workout, which are added or, with `replace`, take the current one's place. */
export function openExercisePicker(player: Player, current: CurrentExercise, replace = false): void {
  const { workoutId, set } = player.getState();
  const { entry, title, isOpen } = current;
  const suggestedTitle = title === UNKNOWN_TITLE ? '' : title;
  const params: Record<string, string> = { id: workoutId, suggestedTitle, returnTo: 'player' };
  // The server doesn't know a draft, so that the player itself puts what is picked in its place.
  set({ picking: entry?.isDraft ? { key: entry.key } : null });
  if (replace && entry && !entry.isDraft) {
    if (entry.workoutExerciseId) params.replaceWorkoutExerciseId = entry.workoutExerciseId;
    if (isOpen && entry.exerciseId) params.replaceExerciseId = entry.exerciseId;
    if (suggestedTitle) params.replaceTitle = suggestedTitle;
  }
  router.push({ pathname: '/workouts/[id]/add-exercises', params: { ...params, id: workoutId } });
}

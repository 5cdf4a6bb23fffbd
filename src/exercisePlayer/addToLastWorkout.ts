import { router } from 'expo-router';

import { reasonOf } from '@/core/api/apiError';
import type { Exercise } from '@/exercises/records';
import { appAlert } from '@/shell/dialog/appAlert';
import { useStore } from '@/workouts/store';

/** Opens the workout afterwards, unless the person has gone elsewhere by then. */
export async function addToLastWorkout({ id }: Exercise, isStillHere: () => boolean): Promise<void> {
  try {
    const workoutId = await useStore.getState().addExerciseToLastWorkout(id);
    if (!workoutId) return appAlert('Error: No workout ID returned');
    if (!isStillHere()) return;
    router.push({
      pathname: '/workouts/[id]/play',
      params: { id: workoutId, initialExerciseId: id, t: String(Date.now()) },
    });
  } catch (error) {
    console.warn('Failed to add to workout', error);
    appAlert('Failed to add exercise to last workout', reasonOf(error, ''));
  }
}

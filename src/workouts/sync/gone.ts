import { isRefusedWith } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';

import { itemsOfDetail, type WorkoutDetailPayload } from '../records';
import { pathOf } from './paths';

// What a "not found" means. The same status also comes from a gateway in between, and for something that is still there:
// then what somebody did must not be dropped without a word.

export const isNotFound = (error: unknown): boolean => isRefusedWith(error, 404);

/** Null where the server says that the viewer has no such workout. */
async function findWorkout(workoutId: string): Promise<WorkoutDetailPayload | null> {
  try {
    return (await client.get<WorkoutDetailPayload>(pathOf(workoutId))).data;
  } catch (error) {
    if (isNotFound(error)) return null;
    throw error;
  }
}

/** Whether a set was refused since its exercise has left the workout. Rejects when nobody can tell. */
export async function isExerciseGone(
  refusal: unknown,
  { workoutId, workoutExerciseId }: { workoutId: string; workoutExerciseId: string },
): Promise<boolean> {
  if (!isNotFound(refusal)) return false;
  const workout = await findWorkout(workoutId);
  return !workout || !itemsOfDetail(workout).some((item) => item.workoutExerciseId === workoutExerciseId);
}

/** Whether changes were refused since the workout was deleted, or the viewer may not change it any more. */
export const isWorkoutClosed = async (refusal: unknown, workoutId: string): Promise<boolean> =>
  isRefusedWith(refusal, 403) || (isNotFound(refusal) && !(await findWorkout(workoutId)));

import type { ApiAnswer } from '@/core/api/apiRequest';
import { read } from '@/core/api/fields';
import { findMade } from '@/core/api/findMade';

/**
 * For `createOnce`: the workout that the server has made of a plan's day, though its answer was lost. How the server calls
 * it is its own choice, so its title need only hold the day's.
 */
export async function findMadeWorkout(
  since: number,
  { title, exercises }: { title: string; exercises: readonly unknown[] },
): Promise<ApiAnswer<{ workoutId: string }> | undefined> {
  const found = await findMade(since, {
    path: '/api/workouts/',
    isIt: ({ flag, number, text }) =>
      flag('isOwner', true) && text('title').includes(title) && number('exerciseCount') === exercises.length,
  });
  return found && { ...found, data: { workoutId: read(found.data).text('id') } };
}

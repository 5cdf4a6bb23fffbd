import { client } from '@/core/client';
import { localToday } from '@/core/localDate';
import { defineAction } from '@/core/queue/defineAction';

export interface WorkoutCompleteAction {
  workoutId: string;
  /** The local day on which the workout was finished. */
  date: string;
}

export const WORKOUT_COMPLETE = 'workout.complete';

const complete = defineAction<WorkoutCompleteAction, unknown>(WORKOUT_COMPLETE, {
  strategy: 'replace',
  dedupeKey: ({ workoutId, date }) => `${WORKOUT_COMPLETE}:${workoutId}:${date}`,
  keepsRefused: true,
  // No list shows which workouts are finished.
  change: (shown) => shown,
  async send({ workoutId, date }) {
    await client.post('/api/workout-sessions/', { workoutId, date, complete: true });
  },
});

/** Finishes a workout for today, now or when the server can be reached again. Resolves once the device keeps that. */
export async function completeWorkout(workoutId: string): Promise<void> {
  await complete({ workoutId, date: localToday() });
}

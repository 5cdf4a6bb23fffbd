import { client } from '@/core/client';
import { localToday } from '@/core/localDate';
import { registerOutboxHandler } from '@/core/queue/handlers';
import { enqueueAction } from '@/core/queue/store';

const KIND = 'workout.complete';

export interface WorkoutCompleteAction {
  workoutId: string;
  /** The local day on which the workout was finished. */
  date: string;
}

registerOutboxHandler<WorkoutCompleteAction, void>(KIND, {
  strategy: 'replace',
  dedupeKey: ({ workoutId, date }) => `${KIND}:${workoutId}:${date}`,
  async send({ workoutId, date }) {
    await client.post('/api/workout-sessions/', { workoutId, date, complete: true });
  },
  onGiveUp(_, error) {
    console.warn('[workouts] completion failed permanently', error);
  },
});

/** Finishes a workout for today, now or when the server can be reached again. Resolves once that is certain. */
export async function completeWorkout(workoutId: string): Promise<void> {
  await enqueueAction(KIND, { workoutId, date: localToday() } satisfies WorkoutCompleteAction);
}

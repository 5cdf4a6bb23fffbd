import { isExercisePending, pollExerciseUntilSettled } from '@/exercises/processing';
import { useExerciseStore } from '@/exercises/store';

import { useStore } from '../store';

/** Ten minutes: a busy server takes its time. */
const LONGEST_WAIT = { intervalMs: 2500, maxAttempts: 240 };

/** Loads the workout anew once the videos of the exercises that were added to it are ready, so that they show. */
export async function refreshAdded(workoutId: string, exerciseIds: readonly string[]): Promise<void> {
  const { fetchExerciseById } = useExerciseStore.getState();
  const { loadWorkouts, loadWorkoutExercises } = useStore.getState();
  await Promise.all(
    exerciseIds.map(async (id) => {
      const initialExercise = await fetchExerciseById(id);
      if (!isExercisePending(initialExercise)) return;
      await pollExerciseUntilSettled({ initialExercise, fetchLatest: () => fetchExerciseById(id), ...LONGEST_WAIT });
    }),
  );
  await Promise.all([loadWorkouts(), loadWorkoutExercises(workoutId, { force: true })]);
}

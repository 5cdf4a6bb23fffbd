import { getActiveViewerScope } from '@/core/session/viewer';

import type { WorkoutExerciseItem } from '../records';
import { useStore } from '../store';
import { isServerId } from '../sync/requests';
import { markSets } from './markSets';
import { useWorkoutLoggingStore } from './store';
import { useTrainingDay } from './trainingDay';

/** An earlier version has only noted on the device what was ticked off. */
function logCompletedSets(): void {
  const { completedSets = {}, forgetCompleted } = useTrainingDay.getState();
  const workouts = Object.entries(useStore.getState().workoutExercisesById);
  for (const [workoutExerciseId, done] of Object.entries(completedSets)) {
    const isIn = (items: readonly WorkoutExerciseItem[]) =>
      items.some((item) => item.workoutExerciseId === workoutExerciseId);
    const [workoutId] = workouts.find(([, items]) => isIn(items)) ?? [];
    if (!workoutId || done.length === 0) continue;
    forgetCompleted(workoutExerciseId);
    markSets({ workoutId, workoutExerciseId }, done);
  }
}

/** Brings in what is done today, here and on other devices, above all of the workout that is open. Never rejects. */
export async function loadTraining(openId?: string): Promise<void> {
  await useTrainingDay.getState().load();
  if (getActiveViewerScope() === 'anonymous') return;
  const { loadSession, loadDay, clearError } = useWorkoutLoggingStore.getState();
  const ids = new Set([...(openId ? [openId] : []), ...useTrainingDay.getState().workoutIds]);
  await Promise.all([
    // Its failure needs no words: the sets are there, and what is ticked off waits in the queue.
    ...[...ids].filter(isServerId).map((id) => loadSession(id, { force: true }).catch(clearError)),
    loadDay(Object.keys(useStore.getState().workoutExercisesById).filter(isServerId)),
  ]);
  logCompletedSets();
}

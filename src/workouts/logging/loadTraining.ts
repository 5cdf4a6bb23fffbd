import { logFailure } from '@/core/logFailure';
import { getActiveViewerScope } from '@/core/session/viewer';

import type { WorkoutExerciseItem } from '../records';
import { useStore } from '../store';
import { isServerId } from '../sync/requests';
import { logSet } from './logSet';
import { markSets } from './markSets';
import { exerciseSetRows } from './setRules';
import { useWorkoutLoggingStore } from './store';
import { trainingDate, useTrainingDay } from './trainingDay';

const warn = (error: unknown) => logFailure('A set of an earlier version could not be logged', error);

/**
 * An earlier version has only noted on the device what was ticked off. All of it is logged, also where the workout's end
 * waits in the queue, which ticks off every set here and may log none there.
 */
function logCompletedSets(): void {
  const { completedSets = {}, forgetCompleted } = useTrainingDay.getState();
  const workouts = Object.entries(useStore.getState().workoutExercisesById);
  const date = trainingDate();
  for (const [workoutExerciseId, done] of Object.entries(completedSets)) {
    const ofExercise = (items: readonly WorkoutExerciseItem[]) =>
      items.find((item) => item.workoutExerciseId === workoutExerciseId);
    const [workoutId, items = []] = workouts.find(([, known]) => ofExercise(known)) ?? [];
    const item = ofExercise(items);
    if (!workoutId || !item || done.length === 0) continue;
    forgetCompleted(workoutExerciseId);
    for (const { setNumber, reps, weightKg, isCompleted } of exerciseSetRows(item, done)) {
      if (!isCompleted) continue;
      logSet({ workoutId, workoutExerciseId, setNumber, date, reps, weightKg, isCompleted }).catch(warn);
    }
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

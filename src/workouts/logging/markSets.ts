import { logFailure } from '@/core/logFailure';

import { useStore } from '../store';
import { completeWorkout } from './completeAction';
import { doneSetsOf, isAllDone, itemToday, setCountToday, trainingOf } from './todaysSets';
import { logSet } from './logSet';
import { exerciseSetRows, type WorkoutExerciseSelection } from './setRules';
import { trainingDate, useTrainingDay } from './trainingDay';

const warn = (error: unknown) => logFailure('A set could not be logged', error);

const itemsOf = (workoutId: string) => useStore.getState().workoutExercisesById[workoutId] ?? [];

/** Finishes a workout for today, with the sets that are left. Resolves as `completeWorkout` does. */
export async function finishTraining(workoutId: string): Promise<void> {
  useTrainingDay.getState().setOpenEnd(workoutId, false);
  await completeWorkout(workoutId);
}

/** Whether the set that was done last was the last one planned, so that none follows after a rest. */
export const isTrained = (workoutId: string): boolean =>
  isAllDone(itemsOf(workoutId), trainingOf(workoutId, trainingDate())) &&
  !useTrainingDay.getState().openEndIds.includes(workoutId);

/**
 * Logs which sets of an exercise are done, for today's training. The last planned set of a workout finishes it: gives
 * whether it was that.
 */
export function markSets({ workoutId, workoutExerciseId }: WorkoutExerciseSelection, done: readonly number[]): boolean {
  const item = itemsOf(workoutId).find((one) => one.workoutExerciseId === workoutExerciseId);
  if (!item) return false;
  const date = trainingDate();
  const { noteTrained, beginAnew, setOpenEnd } = useTrainingDay.getState();
  const training = trainingOf(workoutId, date);
  const before = doneSetsOf(item, training);
  const isOpened = before.some((setNumber) => !done.includes(setNumber));
  noteTrained(workoutId);
  if (isOpened) beginAnew(workoutExerciseId);

  for (const { setNumber, reps, weightKg } of exerciseSetRows(itemToday(item, training), [])) {
    const isCompleted = done.includes(setNumber);
    if (isCompleted === before.includes(setNumber)) continue;
    logSet({ workoutId, workoutExerciseId, setNumber, date, reps, weightKg, isCompleted }).catch(warn);
  }
  // An exercise without sets may be about to get some.
  if (itemsOf(workoutId).some((one) => setCountToday(one, training) === 0)) setOpenEnd(workoutId, true);
  if (isOpened || !isTrained(workoutId)) return false;
  finishTraining(workoutId).catch(warn);
  return true;
}

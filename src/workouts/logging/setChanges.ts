import { logFailure } from '@/core/logFailure';
import { rememberViewer } from '@/core/session/viewer';

import type { SetValues } from '@/exercises/sets/SetFields';

import type { TemplateSet } from '../records';
import { useStore } from '../store';
import { logSet } from './logSet';
import { setCountOf } from './setRules';
import { useWorkoutLoggingStore } from './store';
import { setCountToday, trainingOf } from './todaysSets';
import { trainingDate, useTrainingDay } from './trainingDay';

/** Values that were entered a moment ago and are still to be saved, by set number. */
export type EnteredSets = Readonly<Record<number, SetValues>>;

/** So that a burst of taps is saved once, after the last of them. */
const SAVE_DELAY_MS = 320;

const MAX_SETS = 100;

const warn = (error: unknown) => logFailure('A change of the sets could not be kept', error);

/** Saves what is changed in the sets of one exercise. `show` gets the values that are still to be saved. */
export function createSetChanges(workoutId: string, workoutExerciseId: string, show: (entered: EnteredSets) => void) {
  const isCurrent = rememberViewer();
  const timers = new Map<number, ReturnType<typeof setTimeout>>();
  let entered: EnteredSets = {};

  const change = (next: EnteredSets) => {
    entered = next;
    show(next);
  };

  /** The exercise as the workout plans it. Today may have more sets, or fewer. */
  const planned = () =>
    useStore.getState().workoutExercisesById[workoutId]?.find((item) => item.workoutExerciseId === workoutExerciseId);

  /** Saves what was entered for a set, without waiting for another tap. */
  const save = (setNumber: number) => {
    clearTimeout(timers.get(setNumber));
    timers.delete(setNumber);
    const { [setNumber]: values, ...others } = entered;
    if (!values) return;
    const item = planned();
    if (item && isCurrent()) {
      const saving =
        setNumber <= setCountOf(item)
          ? useStore.getState().saveWorkoutExerciseTemplateSet(workoutId, workoutExerciseId, setNumber, values)
          : logSet({ workoutId, workoutExerciseId, setNumber, date: trainingDate(), ...values, isCompleted: false });
      saving.catch(warn);
    }
    change(others);
  };
  const saveAll = () => Object.keys(entered).forEach((setNumber) => save(Number(setNumber)));

  return {
    save,
    /** Call it when the sets are no longer shown. */
    saveAll,

    enter({ setNumber, reps, weightKg }: TemplateSet, values: Partial<SetValues>): void {
      change({ ...entered, [setNumber]: { reps, weightKg, ...values } });
      clearTimeout(timers.get(setNumber));
      timers.set(
        setNumber,
        setTimeout(() => save(setNumber), SAVE_DELAY_MS),
      );
    },

    /** Adds or removes the last set: today, and in the workout too unless today has a number of its own. */
    changeCount(step: 1 | -1): void {
      const item = planned();
      if (!item) return;
      const count = setCountToday(item, trainingOf(workoutId, trainingDate()));
      if (count + step < 1 || count + step > MAX_SETS) return;
      useTrainingDay.getState().setOpenEnd(workoutId, true);
      // A new set repeats the last one as it was just entered.
      saveAll();
      const patch = { setCount: count + step, saveAsDefault: count === setCountOf(item) };
      useWorkoutLoggingStore.getState().updateExercise(workoutId, workoutExerciseId, patch).catch(warn);
    },
  };
}

import { isUnanswered } from '@/core/api/apiRequest';
import { getIsOnline } from '@/core/connectivity';
import { rememberViewer } from '@/core/session/viewer';

import type { SetValues } from '@/exercises/sets/SetFields';

import type { TemplateSet } from '../records';
import { useStore } from '../store';
import { createTodaysChanges } from './changeToday';
import { forgetSets, plannedSetsOf } from './refusedSets';

/** What has become of the changes of one exercise's sets. */
export interface SetChanges {
  /** Entered a moment ago, by set number. The workouts store has the others. */
  entered: Readonly<Record<number, SetValues>>;
  /** A new number of sets is being saved. */
  isResizing: boolean;
}

export const noSetChanges: SetChanges = { entered: {}, isResizing: false };

/** So that a burst of taps is saved once, after the last of them. */
const SAVE_DELAY_MS = 320;

/** Brings the changes of one exercise's sets to the workouts store. `show` hears of everything that comes of them. */
export function createSetChanges(workoutId: string, itemId: string, show: (changes: SetChanges) => void) {
  const isCurrent = rememberViewer();
  const waiting = new Map<number, ReturnType<typeof setTimeout>>();
  const todays = createTodaysChanges(workoutId, itemId);
  let changes = noSetChanges;

  const change = (next: Partial<SetChanges>) => {
    changes = { ...changes, ...next };
    show(changes);
  };

  const plan = (setNumber: number, values: SetValues) => {
    if (!itemId || !isCurrent()) return;
    useStore
      .getState()
      .saveWorkoutExerciseTemplateSet(workoutId, itemId, setNumber, values)
      .catch((error: unknown) => console.warn('A set could not be planned', error));
  };

  /** Saves what was entered for a set, without waiting for another tap. */
  const save = (setNumber: number) => {
    clearTimeout(waiting.get(setNumber));
    waiting.delete(setNumber);
    const { [setNumber]: values, ...entered } = changes.entered;
    if (!values) return;
    const { planned, today } = todays.counts();
    // Sets that the workout doesn't plan are today's alone.
    if (planned < setNumber && setNumber <= today && isCurrent()) todays.enter(setNumber, values);
    else plan(setNumber, values);
    change({ entered });
  };
  const saveAll = () => Object.keys(changes.entered).forEach((setNumber) => save(Number(setNumber)));

  return {
    save,
    /** Call it when the sets are no longer shown. */
    saveAll,

    enter({ setNumber, reps, weightKg }: TemplateSet, values: Partial<SetValues>): void {
      change({ entered: { ...changes.entered, [setNumber]: { reps, weightKg, ...values } } });
      clearTimeout(waiting.get(setNumber));
      waiting.set(
        setNumber,
        setTimeout(() => save(setNumber), SAVE_DELAY_MS),
      );
    },

    /** `last` is the set that a new one repeats. */
    async resize(count: number, last?: SetValues): Promise<void> {
      if (!itemId || changes.isResizing) return;
      saveAll();
      const dropped = plannedSetsOf(itemId).filter(({ payload }) => payload.setNumber > count);
      if (dropped.length > 0) await forgetSets(dropped);
      const { planned, today, isTrained, isCounted } = todays.counts();
      // The server has never heard of the set.
      if (!last && Math.max(planned, today) <= count) return;
      // Today has a number of its own, and without reception a set can only be left out today.
      if (today !== planned || (!last && isCounted && !getIsOnline())) return todays.resize(count);
      const changesToday = isCounted || (isTrained && !last && getIsOnline());
      if (changesToday) todays.resize(count);
      // Without reception the training goes on: a new set waits for the server like any other that was entered.
      if (last && !getIsOnline()) return plan(count, last);
      change({ isResizing: true });
      const { updateWorkoutExerciseTargets, clearWorkoutSyncError } = useStore.getState();
      const item = await updateWorkoutExerciseTargets(workoutId, itemId, { sets: count }).catch((error: unknown) => {
        if (!isCurrent()) return undefined;
        if (!isUnanswered(error) || !(last || changesToday)) {
          if (changesToday) todays.resize(today);
          return undefined;
        }
        // Nobody answered: the same as without reception.
        clearWorkoutSyncError();
        if (last) plan(count, last);
      });
      change({ isResizing: false });
      // The player goes by today's sets, also when the reception is gone by then.
      if (isTrained && item) todays.follow();

      // The server repeats the last set as it had that, which may be older than what was entered.
      const added = item?.templateSets.find(({ setNumber }) => setNumber === count);
      const isAsEntered = !last || (added?.reps === last.reps && added.weightKg === last.weightKg);
      const isChanged = plannedSetsOf(itemId).some(({ payload }) => payload.setNumber === count);
      if (added && !isAsEntered && !isChanged) plan(count, last);
    },
  };
}

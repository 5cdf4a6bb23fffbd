import { rememberViewer } from '@/core/viewer';

import type { TemplateSet } from '../records';
import { useStore } from '../store';

export type SetValues = Pick<TemplateSet, 'reps' | 'weightKg'>;
type BySetNumber = Readonly<Record<number, SetValues>>;

/** What has become of the changes of one exercise's sets. */
export interface SetChanges {
  /** Entered, and not saved yet. */
  entered: BySetNumber;
  /** Entered, but not taken by the server. The sets are as before then; from here they can be sent again. */
  refused: BySetNumber;
  /** The numbers of the sets that are being saved. */
  saving: readonly number[];
  /** A new number of sets is being saved. */
  isResizing: boolean;
}

export const noSetChanges: SetChanges = { entered: {}, refused: {}, saving: [], isResizing: false };

/** So that a burst of taps is saved once, after the last of them. */
const SAVE_DELAY_MS = 320;

const without = (sets: BySetNumber, isDropped: (setNumber: number) => boolean): BySetNumber =>
  Object.fromEntries(Object.entries(sets).filter(([setNumber]) => !isDropped(Number(setNumber))));

/** Brings the changes of one exercise's sets to the workouts store. `show` hears of everything that comes of them. */
export function createSetChanges(workoutId: string, itemId: string, show: (changes: SetChanges) => void) {
  const isCurrent = rememberViewer();
  const waiting = new Map<number, ReturnType<typeof setTimeout>>();
  let changes = noSetChanges;

  const change = (next: Partial<SetChanges>) => {
    changes = { ...changes, ...next };
    show(changes);
  };

  const stopWaiting = (setNumber: number) => {
    clearTimeout(waiting.get(setNumber));
    waiting.delete(setNumber);
  };

  /** Saves a set as it was entered, or else with the given values. */
  const save = async (setNumber: number, values: SetValues): Promise<boolean> => {
    stopWaiting(setNumber);
    if (!itemId || !isCurrent()) return false;
    const entered = changes.entered[setNumber];
    const { reps, weightKg } = entered ?? values;
    change({ saving: [...changes.saving, setNumber] });
    const isSaved = await useStore
      .getState()
      .saveWorkoutExerciseTemplateSet(workoutId, itemId, setNumber, { reps, weightKg })
      .then(
        () => true,
        () => false,
      );
    const isThis = (other: number) => other === setNumber;
    // Otherwise something else has been entered meanwhile, which is saved in its turn.
    const isLatest = entered !== undefined && changes.entered[setNumber] === entered;
    const refused = without(changes.refused, isThis);
    change({
      saving: changes.saving.filter((other) => !isThis(other)),
      entered: isLatest ? without(changes.entered, isThis) : changes.entered,
      refused: isSaved ? refused : isLatest ? { ...refused, [setNumber]: entered } : changes.refused,
    });
    return isSaved;
  };

  const sendWaiting = () => {
    for (const setNumber of waiting.keys()) void save(setNumber, changes.entered[setNumber]!);
  };

  const showEntered = (setNumber: number, values: SetValues) =>
    change({
      entered: { ...changes.entered, [setNumber]: values },
      refused: without(changes.refused, (other) => other === setNumber),
    });

  return {
    save,
    /** Call it when the sets are no longer shown. */
    sendWaiting,

    enter({ setNumber, reps, weightKg }: TemplateSet, entered: Partial<SetValues>): void {
      const values = { reps, weightKg, ...changes.entered[setNumber], ...entered };
      showEntered(setNumber, values);
      stopWaiting(setNumber);
      waiting.set(
        setNumber,
        setTimeout(() => void save(setNumber, values), SAVE_DELAY_MS),
      );
    },

    retry(setNumber: number): void {
      const values = changes.refused[setNumber];
      if (!values) return;
      showEntered(setNumber, values);
      void save(setNumber, values);
    },

    async resize(count: number): Promise<void> {
      if (!itemId || changes.isResizing) return;
      const isGone = (setNumber: number) => setNumber > count;
      [...waiting.keys()].filter(isGone).forEach(stopWaiting);
      change({
        entered: without(changes.entered, isGone),
        refused: without(changes.refused, isGone),
        isResizing: true,
      });
      // A new set repeats the one before it, as that was entered.
      sendWaiting();
      await useStore
        .getState()
        .updateWorkoutExerciseTargets(workoutId, itemId, { sets: count })
        .catch(() => {});
      change({ isResizing: false });
    },
  };
}

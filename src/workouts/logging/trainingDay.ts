import { createAccountStore } from '@/core/accountStore';
import { localDateOf } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';
import { getActiveViewerScope } from '@/core/viewer';
import { keyValue } from '@/native/keyValue';

import type { RestState } from './setRules';

/** The numbers of the sets that are ticked off, by workout-exercise id. */
export type CompletedSets = Readonly<Record<string, readonly number[]>>;

interface TrainingDay {
  completedSets: CompletedSets;
  /** The one rest that is running. */
  rest: RestState | null;
  /** In epoch milliseconds. */
  changedAt: number;
}

interface TrainingDayActions {
  /** Brings back what the device keeps of today. Never rejects. */
  load(): Promise<void>;
  /** All that are ticked off of an exercise. */
  setCompleted(workoutExerciseId: string, setNumbers: readonly number[]): void;
  changeRest(change: (running: RestState | null) => RestState | null): void;
}

const nothing: TrainingDay = { completedSets: {}, rest: null, changedAt: 0 };

/** Who trains over midnight goes on with the same training. */
const PAUSE_MS = 3 * 60 * 60 * 1000;
const isOver = ({ changedAt }: TrainingDay): boolean =>
  localDateOf(new Date(changedAt)) !== localDateOf(new Date()) && Date.now() - changedAt > PAUSE_MS;

const keyOf = () => `workouts.trainingDay.${getActiveViewerScope()}`;

async function readKept(): Promise<TrainingDay> {
  try {
    const kept = JSON.parse((await keyValue.getItem(keyOf())) ?? 'null') as TrainingDay | null;
    return kept && !isOver(kept) ? { ...nothing, ...kept } : nothing;
  } catch (error) {
    logFailure("Today's ticked sets could not be read", error);
    return nothing;
  }
}

/**
 * What is ticked off today in the list of workouts. It stays on the device, since the phone may close the app in a
 * pocket.
 */
export const useTrainingDay = createAccountStore<TrainingDay, TrainingDayActions>(nothing, ({ get, set }) => {
  const change = (changeToday: (today: TrainingDay) => Partial<TrainingDay>) => {
    const { completedSets, rest, changedAt } = get();
    const today = isOver(get()) ? nothing : { completedSets, rest, changedAt };
    const changed = { ...today, ...changeToday(today), changedAt: Date.now() };
    set(changed);
    keyValue
      .setItem(keyOf(), JSON.stringify(changed))
      .catch((error: unknown) => logFailure('The ticked sets last only as long as the page', error));
  };

  return {
    async load() {
      const kept = await readKept();
      const shown = get();
      // Something may have been ticked before the device had answered, or in another tab.
      if (isOver(shown) ? kept.changedAt !== shown.changedAt : kept.changedAt > shown.changedAt) set(kept);
    },
    setCompleted: (workoutExerciseId, setNumbers) =>
      change(({ completedSets }) => ({
        completedSets: { ...completedSets, [workoutExerciseId]: [...new Set(setNumbers)].sort((a, b) => a - b) },
      })),
    changeRest: (changeRunning) => change(({ rest }) => ({ rest: changeRunning(rest) })),
  };
});

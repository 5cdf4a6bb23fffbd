import { createAccountStore } from '@/core/accountStore';
import { localDateOf, localToday, type LocalDate } from '@/core/localDate';
import { logFailure } from '@/core/logFailure';
import { getActiveViewerScope } from '@/core/session/viewer';
import { keyValue } from '@/native/keyValue';
import { useToday } from '@/shell/useToday';

import type { RestState } from './setRules';

interface TrainingDay {
  /** The day on which the training began. */
  date: LocalDate;
  /** The workouts that are trained on that day. */
  workoutIds: readonly string[];
  /** Exercises that were done with a coach before, and of which the viewer has opened a set to train them again. */
  anewIds: readonly string[];
  /**
   * Workouts that get their sets while they are trained, so that only the viewer knows when they are over. All others end
   * with the last set that was planned.
   */
  openEndIds: readonly string[];
  /** The one rest that is running. */
  rest: RestState | null;
  /** When any of this was changed last, in epoch milliseconds. */
  changedAt: number;
  /** What an earlier version has ticked off and told nobody: numbers of sets by workout-exercise id. */
  completedSets?: Readonly<Record<string, readonly number[]>>;
}

interface TrainingDayActions {
  /** Brings back what the device keeps of today. Never rejects. */
  load(): Promise<void>;
  noteTrained(workoutId: string): void;
  /** The exercise, named by its workout-exercise id, is trained again after it was done with a coach. */
  beginAnew(workoutExerciseId: string): void;
  /** See `openEndIds`. */
  setOpenEnd(workoutId: string, isOpen: boolean): void;
  /** The completed sets of an earlier version are on record now. */
  forgetCompleted(workoutExerciseId: string): void;
  changeRest(change: (running: RestState | null) => RestState | null): void;
}

const nothing: TrainingDay = { date: '', workoutIds: [], anewIds: [], openEndIds: [], rest: null, changedAt: 0 };

/** Who trains over midnight goes on with the same training. */
export const PAUSE_MS = 3 * 60 * 60 * 1000;
const isOver = ({ date, changedAt }: TrainingDay): boolean =>
  date !== localToday() && Date.now() - changedAt > PAUSE_MS;

const keyOf = () => `workouts.trainingDay.${getActiveViewerScope()}`;

async function readKept(): Promise<TrainingDay> {
  try {
    const kept = JSON.parse((await keyValue.getItem(keyOf())) ?? 'null') as Partial<TrainingDay> | null;
    if (!kept?.changedAt) return nothing;
    // Earlier versions kept no date.
    const day = { ...nothing, date: localDateOf(new Date(kept.changedAt)), ...kept };
    return isOver(day) ? nothing : day;
  } catch (error) {
    logFailure("Today's training could not be read", error);
    return nothing;
  }
}

const withId = (ids: readonly string[], id: string) => (ids.includes(id) ? ids : [...ids, id]);

/** The parts of two days that only ever grow. */
const together = (shown: TrainingDay, kept: TrainingDay) => ({
  workoutIds: kept.workoutIds.reduce(withId, shown.workoutIds),
  anewIds: kept.anewIds.reduce(withId, shown.anewIds),
  openEndIds: kept.openEndIds.reduce(withId, shown.openEndIds),
  completedSets: { ...kept.completedSets, ...shown.completedSets },
});

const sizeOf = ({
  workoutIds,
  anewIds,
  openEndIds,
  completedSets = {},
}: Omit<TrainingDay, 'date' | 'rest' | 'changedAt'>) =>
  workoutIds.length + anewIds.length + openEndIds.length + Object.keys(completedSets).length;

/** What the device remembers of today's training, since the phone may close the app in a pocket. */
export const useTrainingDay = createAccountStore<TrainingDay, TrainingDayActions>(
  nothing,
  ({ get, set, isCurrent }) => {
    const change = (changeToday: (today: TrainingDay) => Partial<TrainingDay>) => {
      const { date, workoutIds, anewIds, openEndIds, rest, changedAt, completedSets } = get();
      const known = { date, workoutIds, anewIds, openEndIds, rest, changedAt, completedSets };
      const today = isOver(known) ? { ...nothing, date: localToday() } : known;
      const changed = { ...today, ...changeToday(today), changedAt: Date.now() };
      set(changed);
      keyValue
        .setItem(keyOf(), JSON.stringify(changed))
        .catch((error: unknown) => logFailure('The running rest lasts only as long as the page', error));
    };

    return {
      async load() {
        const kept = await readKept();
        const shown = get();
        // Another tab may have done something since.
        if (isOver(shown) ? kept.changedAt !== shown.changedAt : kept.changedAt > shown.changedAt) return set(kept);
        // Something may have been done here before the device had answered.
        const both = together(shown, kept);
        if (isCurrent() && sizeOf(both) > sizeOf(shown)) change(() => both);
      },
      noteTrained: (workoutId) => change(({ workoutIds }) => ({ workoutIds: withId(workoutIds, workoutId) })),
      beginAnew: (workoutExerciseId) => change(({ anewIds }) => ({ anewIds: withId(anewIds, workoutExerciseId) })),
      setOpenEnd: (workoutId, isOpen) =>
        change(({ openEndIds }) => ({
          openEndIds: isOpen ? withId(openEndIds, workoutId) : openEndIds.filter((id) => id !== workoutId),
        })),
      forgetCompleted: (workoutExerciseId) =>
        change(({ completedSets }) => ({ completedSets: { ...completedSets, [workoutExerciseId]: [] } })),
      changeRest: (changeRunning) => change(({ rest }) => ({ rest: changeRunning(rest) })),
    };
  },
);

const dateOf = (day: TrainingDay): LocalDate => (isOver(day) ? localToday() : day.date);

/** The day for which a set counts that is done now. */
export const trainingDate = (): LocalDate => dateOf(useTrainingDay.getState());

/** The same day for a component, which is drawn again when another one begins. */
export function useTrainingDate(): LocalDate {
  // What was finished in the player or on another phone isn't noted here, and is over after a night as well.
  useToday();
  return useTrainingDay(dateOf);
}

import { useCallback, useMemo, useState } from 'react';

import type { Workout, WorkoutExerciseItem } from '../records';
import type { InlineWorkoutExerciseLoggerProps } from './InlineWorkoutExerciseLogger';
import {
  canEditInlineWorkout,
  extendRest,
  firstWorkoutExerciseSelection,
  startRest,
  toggleExpandedExercise,
  type RestState,
  type WorkoutExerciseSelection,
} from './setRules';

/** How many sets of an exercise are ticked off. */
export interface SetProgress {
  completed: number;
  total: number;
}

/** The numbers of the sets that are ticked off, by workout-exercise id. */
export type CompletedSets = Readonly<Record<string, readonly number[]>>;

interface ListedWorkouts {
  isLoggedIn: boolean;
  workouts: readonly Workout[];
  workoutExercisesById: Readonly<Record<string, readonly WorkoutExerciseItem[] | undefined>>;
}

const noSets: readonly number[] = [];

/**
 * What a list of workouts keeps for the sets that are logged in it: the one open exercise, what is ticked off, and the
 * one rest. It lives as long as the page, and none of it is sent or stored.
 */
export function useListLogging({ isLoggedIn, workouts, workoutExercisesById }: ListedWorkouts) {
  const [expanded, setExpanded] = useState<WorkoutExerciseSelection | null>(null);
  const [hasOpened, setHasOpened] = useState(false);
  const [completedSets, setCompletedSets] = useState<CompletedSets>({});
  const [rest, setRest] = useState<RestState | null>(null);

  // The page opens with the first exercise at hand, once: whoever closes it wants it closed.
  const first = isLoggedIn && !hasOpened ? firstWorkoutExerciseSelection(workouts, workoutExercisesById) : null;
  if (first) {
    setHasOpened(true);
    setExpanded(first);
  }

  /** For a press on an exercise: opens it, or closes it when it is open. */
  const toggle = useCallback((pressed: WorkoutExerciseSelection) => {
    setHasOpened(true);
    setExpanded((current) => toggleExpandedExercise(current, pressed));
  }, []);

  const openId = expanded?.workoutExerciseId;
  const callbacks = useMemo(
    () => ({
      onCollapse: () => setExpanded(null),
      // A set can be saved after another exercise was opened, so each logger speaks for its own.
      onCompletedSetNumbersChange(setNumbers: number[]) {
        if (!openId) return;
        setCompletedSets((sets) => ({ ...sets, [openId]: [...setNumbers].sort((a, b) => a - b) }));
      },
      onStartRest: (...started: Parameters<typeof startRest>) => setRest(startRest(...started)),
      onExtendRest: () => setRest((running) => running && extendRest(running, 30)),
      onSkipRest: () => setRest(null),
    }),
    [openId],
  );

  const completedSetNumbers = (openId && completedSets[openId]) || noSets;
  return {
    expanded,
    toggle,
    completedSets,
    /** For the logger of the open exercise, beside its workout and item. */
    loggerProps: {
      ...callbacks,
      completedSetNumbers,
      restState: rest,
    } satisfies Partial<InlineWorkoutExerciseLoggerProps>,
  };
}

/** What the exercise tiles of a workout show, by workout-exercise id. Nobody trains by somebody else's list. */
export function setProgressOf(
  { isOwner }: Pick<Workout, 'isOwner'>,
  items: readonly WorkoutExerciseItem[],
  completedSets: CompletedSets,
): Record<string, SetProgress> {
  if (!canEditInlineWorkout(isOwner !== false)) return {};
  return Object.fromEntries(
    items.flatMap(({ workoutExerciseId: id, sets }) => {
      if (!id) return [];
      const total = sets ?? 0;
      return [[id, { completed: (completedSets[id] ?? noSets).filter((number) => number <= total).length, total }]];
    }),
  );
}

import { useCallback, useEffect, useMemo, useState } from 'react';

import { lifecycle } from '@/native/lifecycle';

import type { Workout, WorkoutExerciseItem } from '../records';
import type { InlineWorkoutExerciseLoggerProps } from './InlineWorkoutExerciseLogger';
import { useWithoutRefused } from './refusedSets';
import {
  canEditInlineWorkout,
  extendRest,
  firstWorkoutExerciseSelection,
  setCountOf,
  startRest,
  toggleExpandedExercise,
  type WorkoutExerciseSelection,
} from './setRules';
import { useTrainingDay, type CompletedSets } from './trainingDay';

/** How many sets of an exercise are ticked off. */
export interface SetProgress {
  completed: number;
  total: number;
}

interface ListedWorkouts {
  isLoggedIn: boolean;
  workouts: readonly Workout[];
  workoutExercisesById: Readonly<Record<string, readonly WorkoutExerciseItem[] | undefined>>;
}

/**
 * What a list of workouts has for the sets that are logged in it: the one open exercise, which lives as long as the page,
 * and what is ticked off today with the one rest, which the device keeps.
 */
export function useListLogging({ isLoggedIn, workouts, workoutExercisesById }: ListedWorkouts) {
  const [expanded, setExpanded] = useState<WorkoutExerciseSelection | null>(null);
  const [hasOpened, setHasOpened] = useState(false);
  const { rest, load, setCompleted, changeRest } = useTrainingDay();
  const completedSets = useWithoutRefused(useTrainingDay((day) => day.completedSets));
  useEffect(() => {
    void load();
    return lifecycle.subscribe((state) => {
      if (state === 'active') void load();
    });
  }, [load]);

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
      onCompletedSetNumbersChange(setNumbers: number[]) {
        if (openId) setCompleted(openId, setNumbers);
      },
      onStartRest: (...started: Parameters<typeof startRest>) => changeRest(() => startRest(...started)),
      onExtendRest: () => changeRest((running) => running && extendRest(running, 30)),
      onSkipRest: () => changeRest(() => null),
    }),
    [openId, setCompleted, changeRest],
  );

  return {
    expanded,
    toggle,
    completedSets,
    /** For the logger of the open exercise, beside its workout and item. */
    loggerProps: {
      ...callbacks,
      restState: rest,
    } satisfies Partial<InlineWorkoutExerciseLoggerProps>,
  };
}

/** What this device has ticked off of an exercise, and before that what was done of it with a coach. */
export const completedSetsOf = (
  { doneSets, workoutExerciseId: id }: WorkoutExerciseItem,
  completedSets: CompletedSets,
): readonly number[] | undefined => (id ? completedSets[id] : undefined) ?? doneSets;

/** What the exercise tiles of a workout show, by workout-exercise id. Nobody trains by somebody else's list. */
export function setProgressOf(
  { isOwner }: Pick<Workout, 'isOwner'>,
  items: readonly WorkoutExerciseItem[],
  completedSets: CompletedSets,
): Record<string, SetProgress> {
  if (!canEditInlineWorkout(isOwner !== false)) return {};
  return Object.fromEntries(
    items.flatMap((item) => {
      const { workoutExerciseId: id } = item;
      if (!id) return [];
      const total = setCountOf(item);
      const done = completedSetsOf(item, completedSets) ?? [];
      return [[id, { completed: done.filter((number) => number <= total).length, total }]];
    }),
  );
}

import { useCallback, useEffect, useMemo, useState } from 'react';

import { logFailure } from '@/core/logFailure';
import { lifecycle } from '@/native/lifecycle';

import type { Workout, WorkoutExerciseItem } from '../records';
import { useStore } from '../store';
import type { InlineWorkoutExerciseLoggerProps } from './InlineWorkoutExerciseLogger';
import { loadTraining } from './loadTraining';
import { finishTraining, isTrained, markSets } from './markSets';
import {
  canEditInlineWorkout,
  extendRest,
  firstWorkoutExerciseSelection,
  startRest,
  toggleExpandedExercise,
  type WorkoutExerciseSelection,
} from './setRules';
import { useTrainingDay } from './trainingDay';

interface ListedWorkouts {
  isLoggedIn: boolean;
  workouts: readonly Workout[];
  workoutExercisesById: Readonly<Record<string, readonly WorkoutExerciseItem[] | undefined>>;
  /** A set was ticked off, and the rest after it begins. The same function each time. */
  onRest?(workoutId: string): void;
}

/**
 * What a list of workouts has for the sets that are logged in it: the one open exercise, which lives as long as the page,
 * and the one rest.
 */
export function useListLogging({ isLoggedIn, workouts, workoutExercisesById, onRest }: ListedWorkouts) {
  const [expanded, setExpanded] = useState<WorkoutExerciseSelection | null>(null);
  const [hasOpened, setHasOpened] = useState(false);
  /** A workout ended a moment ago. */
  const [finished, setFinished] = useState<{ exerciseCount: number } | null>(null);
  const celebrate = (workoutId: string) =>
    setFinished({ exerciseCount: useStore.getState().workoutExercisesById[workoutId]?.length ?? 0 });
  const rest = useTrainingDay((day) => day.rest);
  const changeRest = useTrainingDay((day) => day.changeRest);

  const openWorkout = workouts.find(({ id }) => id === expanded?.workoutId);
  const trainedId = openWorkout && canEditInlineWorkout(openWorkout.isOwner !== false) ? openWorkout.id : undefined;
  useEffect(() => {
    void loadTraining(trainedId);
    return lifecycle.subscribe((state) => {
      if (state === 'active') void loadTraining(trainedId);
    });
  }, [trainedId]);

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

  const callbacks = useMemo(
    () => ({
      onCollapse: () => setExpanded(null),
      onCompletedSetNumbersChange(setNumbers: number[]) {
        if (expanded && markSets(expanded, setNumbers)) celebrate(expanded.workoutId);
      },
      onStartRest(...[workoutId, ...started]: Parameters<typeof startRest>) {
        // Nobody has to rest after the last set.
        if (isTrained(workoutId)) return changeRest(() => null);
        changeRest(() => startRest(workoutId, ...started));
        onRest?.(workoutId);
      },
      onExtendRest: () => changeRest((running) => running && extendRest(running, 30)),
      onSkipRest: () => changeRest(() => null),
    }),
    [expanded, changeRest, onRest],
  );

  /** For the viewer who says that a workout is over. */
  const finish = useCallback(
    (workoutId: string) => {
      finishTraining(workoutId).catch((error: unknown) => logFailure('A workout could not be finished', error));
      changeRest(() => null);
      celebrate(workoutId);
    },
    [changeRest],
  );

  /** For the logger of the open exercise, beside its workout and item. */
  const loggerProps = useMemo(
    () => ({ ...callbacks, restState: rest }) satisfies Partial<InlineWorkoutExerciseLoggerProps>,
    [callbacks, rest],
  );
  return { expanded, toggle, finish, finished, closeFinished: () => setFinished(null), loggerProps };
}

import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';

import { lifecycle } from '@/native/lifecycle';

import type { InlineWorkoutExerciseLoggerProps } from './InlineWorkoutExerciseLogger';
import { forgetSets, sendSetsAgain, useRefusedSets } from './refusedSets';
import { createSetChanges, type EnteredSets } from './setChanges';
import {
  exerciseSetRows,
  nextIncompleteSetNumber,
  shouldStartRestAfterSetCompletion,
  startRest,
  updateInlineSetRow,
  type InlineSetRow,
} from './setRules';

const noSets: readonly number[] = [];

interface LoggedExercise extends InlineWorkoutExerciseLoggerProps {
  /** The length of the rest after a completed set. */
  restSec: number;
}

/** The sets of an exercise as they are shown, and what can be done with them. */
export function useExerciseSets(exercise: LoggedExercise) {
  const { workoutId, item, completedSetNumbers = noSets, restSec, restState } = exercise;
  const { workoutExerciseId = '' } = item;
  const [entered, setEntered] = useState<EnteredSets>({});
  const [changes] = useState(() => createSetChanges(workoutId, workoutExerciseId, setEntered));
  useEffect(() => {
    // The phone may close the app once it is in a pocket.
    const stopWatching = lifecycle.subscribe((state) => state !== 'active' && changes.saveAll());
    return () => {
      stopWatching();
      changes.saveAll();
    };
  }, [changes]);

  // Whatever the workout says meanwhile, what was entered shows until it is saved or refused.
  const rows = useMemo(
    () =>
      Object.entries(entered).reduce(
        (planned, [setNumber, values]) => updateInlineSetRow(planned, Number(setNumber), values),
        exerciseSetRows(item, completedSetNumbers),
      ),
    [item, completedSetNumbers, entered],
  );

  const refusedSets = useRefusedSets(workoutExerciseId);
  const refusalsOf = (setNumber: number) => refusedSets.filter(({ payload }) => payload.setNumber === setNumber);

  // A second tap can come before the first one's mark is drawn, and must not take it away.
  const completed = useRef(completedSetNumbers);
  useLayoutEffect(() => {
    completed.current = completedSetNumbers;
  }, [completedSetNumbers]);
  const markCompleted = (setNumbers: readonly number[]) => {
    const sorted = [...setNumbers].sort((a, b) => a - b);
    completed.current = sorted;
    exercise.onCompletedSetNumbersChange?.(sorted);
  };

  const complete = ({ setNumber }: InlineSetRow) => {
    const wasCompleted = completed.current.includes(setNumber);
    if (!workoutExerciseId || !shouldStartRestAfterSetCompletion(wasCompleted, true)) return;
    changes.save(setNumber);
    // Whoever ticks off a set that was refused did what its row says now.
    void forgetSets(refusalsOf(setNumber));
    markCompleted([...completed.current, setNumber]);
    const rest = startRest(workoutId, workoutExerciseId, restSec);
    exercise.onStartRest?.(rest.workoutId, rest.workoutExerciseId, rest.durationSec, rest.triggeredAt);
  };

  const reopen = ({ setNumber }: InlineSetRow) => {
    markCompleted(completed.current.filter((other) => other !== setNumber));
    if (restState?.workoutExerciseId === workoutExerciseId) exercise.onSkipRest?.();
  };

  return {
    rows,
    /** The next set to do; null when all are done. */
    current: nextIncompleteSetNumber(rows),
    enter: changes.enter,
    /** Why the server didn't take the set, if so. */
    refusalOf: (setNumber: number) => refusalsOf(setNumber)[0],
    retry: (setNumber: number) => sendSetsAgain(refusalsOf(setNumber)),
    /** Completes a set, or opens it again. */
    toggle: (row: InlineSetRow) => (row.isCompleted ? reopen(row) : complete(row)),
    addSet: () => changes.changeCount(1),
    removeSet() {
      // A refused value of this set that is sent again would bring the set back.
      void forgetSets(refusalsOf(rows.length));
      changes.changeCount(-1);
    },
  };
}

import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';

import { lifecycle } from '@/native/lifecycle';

import type { InlineWorkoutExerciseLoggerProps } from './InlineWorkoutExerciseLogger';
import { createSetChanges, noSetChanges } from './setChanges';
import {
  exerciseSetRows,
  nextIncompleteSetNumber,
  startRest,
  shouldStartRestAfterSetCompletion,
  updateInlineSetRow,
  type InlineSetRow,
} from './setRules';

const MAX_SETS = 100;
const noSets: readonly number[] = [];

interface LoggedExercise extends InlineWorkoutExerciseLoggerProps {
  /** The rest after a completed set. */
  restSec: number;
}

/** The sets of an exercise as they are shown, and what can be done with them. */
export function useExerciseSets(exercise: LoggedExercise) {
  const { workoutId, item, completedSetNumbers = noSets, restSec, restState } = exercise;
  const { workoutExerciseId = '' } = item;
  const [{ entered, refused, saving, isResizing }, setChanges] = useState(noSetChanges);
  const [changes] = useState(() => createSetChanges(workoutId, workoutExerciseId, setChanges));
  useEffect(() => {
    // Into the pocket with the phone: who knows whether the app will still be there afterwards.
    const stopWatching = lifecycle.subscribe((state) => state !== 'active' && changes.sendWaiting());
    return () => {
      stopWatching();
      changes.sendWaiting();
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

  // Two sets can be saved at the same time, and the second must not take the mark from the first.
  const completed = useRef(completedSetNumbers);
  useLayoutEffect(() => {
    completed.current = completedSetNumbers;
  }, [completedSetNumbers]);
  const markCompleted = (setNumbers: readonly number[]) => {
    const sorted = [...setNumbers].sort((a, b) => a - b);
    completed.current = sorted;
    exercise.onCompletedSetNumbersChange?.(sorted);
  };

  const complete = async (row: InlineSetRow) => {
    // With bad reception the rest has been running for a while when the set is saved.
    const rest = startRest(workoutId, workoutExerciseId, restSec);
    if (!(await changes.save(row.setNumber, row))) return;
    const wasCompleted = completed.current.includes(row.setNumber);
    if (!shouldStartRestAfterSetCompletion(wasCompleted, true)) return;
    markCompleted([...completed.current, row.setNumber]);
    exercise.onStartRest?.(rest.workoutId, rest.workoutExerciseId, rest.durationSec, rest.triggeredAt);
  };

  const reopen = ({ setNumber }: InlineSetRow) => {
    markCompleted(completed.current.filter((other) => other !== setNumber));
    if (restState?.workoutExerciseId === workoutExerciseId) exercise.onSkipRest?.();
  };

  const resize = (count: number) => {
    if (count < 1 || count > MAX_SETS || !workoutExerciseId) return;
    const left = completed.current.filter((setNumber) => setNumber <= count);
    if (left.length < completed.current.length) markCompleted(left);
    void changes.resize(count);
  };

  return {
    rows,
    /** The next set to do; null when all are done. */
    current: nextIncompleteSetNumber(rows),
    refused,
    isResizing,
    isSaving: (setNumber: number | null) => setNumber !== null && saving.includes(setNumber),
    enter: changes.enter,
    retry: changes.retry,
    /** Completes a set, which saves it, or opens it again. */
    toggle: (row: InlineSetRow) => (row.isCompleted ? reopen(row) : void complete(row)),
    addSet: () => resize(rows.length + 1),
    removeSet: () => resize(rows.length - 1),
  };
}

/*
 * Loads the history of an exercise and a suggestion for it side by side, and holds both for a
 * screen. The two are independent: a failed history is reported through hasFailed, a failed
 * suggestion simply stays null. Calling retry clears the failure and runs both requests again.
 */
import { useEffect, useState } from 'react';

import type { ProgressHistoryPoint, ProgressSuggestion } from '../../progressRecords';
import { useCoachingStore } from '../../store';

/** How one exercise has gone, and what to try next. Null while it is on its way. */
export function useExerciseProgress(exerciseId: string, clientId: number | undefined) {
  const [points, setPoints] = useState<readonly ProgressHistoryPoint[] | null>(null);
  const [suggestion, setSuggestion] = useState<ProgressSuggestion | null>(null);
  const [hasFailed, setHasFailed] = useState(false);
  // Read nowhere but in the effect's dependencies: a new number is what makes it ask again.
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    // Belongs to one run of the effect, so an answer for an earlier exercise, client or attempt
    // can't overwrite that of the current one.
    let isLeft = false;
    const { loadProgressHistory, loadProgressSuggestion } = useCoachingStore.getState();
    const unlessLeft =
      <Value>(use: (value: Value) => void) =>
      (value: Value) => {
        if (!isLeft) use(value);
      };
    loadProgressHistory(exerciseId, clientId).then(
      unlessLeft(setPoints),
      unlessLeft(() => setHasFailed(true)),
    );
    // Without one the history says enough.
    loadProgressSuggestion(exerciseId, clientId).then(unlessLeft(setSuggestion), () => {});
    return () => {
      isLeft = true;
    };
  }, [exerciseId, clientId, attempt]);

  const retry = () => {
    setHasFailed(false);
    setAttempt(attempt + 1);
  };
  return { points, suggestion, hasFailed, retry };
}

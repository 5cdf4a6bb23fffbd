import { useEffect, useRef, type RefObject } from 'react';
import type { FlashListRef } from '@shopify/flash-list';

import { space } from '@/shell/theme';

import { shouldAutoPositionWorkout, type WorkoutExerciseSelection } from '../logging/setRules';
import type { ListRow } from './listRows';

/** Brings the card whose sets have opened to the top of the list. */
export function useReveal(
  list: RefObject<FlashListRef<ListRow> | null>,
  rows: readonly ListRow[],
  expanded: WorkoutExerciseSelection | null,
): void {
  const revealedId = useRef<string | null>(null);
  useEffect(() => {
    if (!expanded || !shouldAutoPositionWorkout(revealedId.current, expanded.workoutId)) return;
    const index = rows.findIndex(({ key }) => key === expanded.workoutId);
    // The page opens by itself with the first workout's sets, and stays at its top.
    const isOpening = revealedId.current === null && index === 1;
    revealedId.current = expanded.workoutId;
    if (isOpening || index < 0) return;
    const frame = requestAnimationFrame(() => {
      void list.current?.scrollToIndex({ index, viewOffset: -space.s, animated: true });
    });
    return () => cancelAnimationFrame(frame);
  }, [list, rows, expanded]);
}

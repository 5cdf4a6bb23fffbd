import { useEffect, useRef, type RefObject } from 'react';
import type { FlashListRef } from '@shopify/flash-list';

import { space } from '@/shell/theme';

import { shouldAutoPositionWorkout, type WorkoutExerciseSelection } from '../logging/setRules';
import type { ListRow } from './listRows';

/** Brings the card whose sets have opened to the top of the list, unless it is the one that was there before. */
export function useReveal(
  list: RefObject<FlashListRef<ListRow> | null>,
  expanded: WorkoutExerciseSelection | null,
): void {
  const revealedId = useRef<string | null>(null);
  useEffect(() => {
    if (!expanded || !shouldAutoPositionWorkout(revealedId.current, expanded.workoutId)) return;
    // By then the former card has closed, and the list knows where each of them stands.
    const frame = requestAnimationFrame(() => {
      const index = list.current?.props.data?.findIndex(({ key }) => key === expanded.workoutId) ?? -1;
      // The page opens the first workout's sets by itself: it begins there, without moving.
      const animated = revealedId.current !== null;
      revealedId.current = expanded.workoutId;
      if (index >= 0) void list.current?.scrollToIndex({ index, viewOffset: -space.s, animated });
    });
    return () => cancelAnimationFrame(frame);
  }, [list, expanded]);
}

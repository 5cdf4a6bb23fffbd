import { useEffect, useRef, type RefObject } from 'react';

import type { CardListHandle } from '@/shell/scroll/CardList.types';
import { space } from '@/shell/theme';

import { shouldAutoPositionWorkout, type WorkoutExerciseSelection } from '../logging/setRules';

/** Brings the card whose sets have opened to the top of the list, unless it is the one that was there before. */
export function useReveal(list: RefObject<CardListHandle | null>, expanded: WorkoutExerciseSelection | null): void {
  const revealedId = useRef<string | null>(null);
  useEffect(() => {
    if (!expanded || !shouldAutoPositionWorkout(revealedId.current, expanded.workoutId)) return;
    // By then the former card has closed, and the list knows where each of them stands.
    const frame = requestAnimationFrame(() => {
      // The page opens the first workout's sets by itself: it begins there, without moving.
      const animated = revealedId.current !== null;
      revealedId.current = expanded.workoutId;
      list.current?.reveal(expanded.workoutId, { room: space.s, animated });
    });
    return () => cancelAnimationFrame(frame);
  }, [list, expanded]);
}

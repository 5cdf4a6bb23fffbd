import { useEffect, useRef, type RefObject } from 'react';

import type { CardListHandle } from '@/shell/lists/CardList.types';
import { space } from '@/shell/theme';

import { shouldAutoPositionWorkout, type WorkoutExerciseSelection } from '../logging/setRules';

/**
 * Brings the card whose sets have opened to the top of the list, unless it is the one that was there before. The page
 * begins with the first one open, at its top, where a coach's plan stands above it.
 */
export function useReveal(
  list: RefObject<CardListHandle | null>,
  expanded: WorkoutExerciseSelection | null,
  firstId: string,
): void {
  const revealedId = useRef<string | null>(null);
  useEffect(() => {
    if (!expanded || !shouldAutoPositionWorkout(revealedId.current, expanded.workoutId)) return;
    // In the next frame the former card has closed, and the list knows where each card stands.
    const frame = requestAnimationFrame(() => {
      const isBeginning = revealedId.current === null && expanded.workoutId === firstId;
      revealedId.current = expanded.workoutId;
      if (!isBeginning) list.current?.reveal(expanded.workoutId, { room: space.s, animated: true });
    });
    return () => cancelAnimationFrame(frame);
  }, [list, expanded, firstId]);
}

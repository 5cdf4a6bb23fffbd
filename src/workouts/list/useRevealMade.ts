import { useCallback, useRef, type RefObject } from 'react';
import { useFocusEffect } from 'expo-router';

import type { CardListHandle } from '@/shell/lists/CardList.types';

import { useStore } from '../store';

/**
 * Brings the list to the workout that the viewer has just made, which joins at the top: who has scrolled down would think
 * that there is none, and make it again. What was made on another screen shows when they come back from there.
 */
export function useRevealMade(list: RefObject<CardListHandle | null>): void {
  const madeId = useStore((store) => store.madeWorkoutId);
  const isListed = useStore(
    ({ madeWorkoutId: id, serverIds, workouts }) =>
      id !== null && workouts.some((workout) => workout.id === id || workout.id === serverIds[id]),
  );
  // A list that has just opened stands at its top already.
  const revealedId = useRef(madeId);
  useFocusEffect(
    useCallback(() => {
      if (!isListed || madeId === revealedId.current) return;
      // In the next frame the list has drawn the new workout.
      const frame = requestAnimationFrame(() => {
        revealedId.current = madeId;
        list.current?.goToTop();
      });
      return () => cancelAnimationFrame(frame);
    }, [list, madeId, isListed]),
  );
}

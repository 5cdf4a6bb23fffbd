import { useCallback } from 'react';
import { useFocusEffect } from 'expo-router';

import { getIsOnline } from '@/core/connectivity';
import { lifecycle } from '@/native/lifecycle';

import { isExercisePending } from '../processing';
import { useExerciseStore } from '../store';

const FIRST_WAIT_MS = 2500;
const LONGEST_WAIT_MS = 30_000;

/**
 * While the screen shows a video that the server still works on, the viewer's exercises are loaded anew: soon at first,
 * since most videos take seconds, then less and less often.
 */
export function useProcessingUpdates(): void {
  const isWaiting = useExerciseStore((store) => store.myExercises.some(isExercisePending));
  const fetchExercises = useExerciseStore((store) => store.fetchMyExercises);

  useFocusEffect(
    useCallback(() => {
      if (!isWaiting) return;
      let timer: ReturnType<typeof setTimeout>;
      const wait = (ms: number) => {
        timer = setTimeout(() => {
          if (lifecycle.current() === 'active' && getIsOnline()) void fetchExercises();
          wait(Math.min(ms * 1.5, LONGEST_WAIT_MS));
        }, ms);
      };
      wait(FIRST_WAIT_MS);
      return () => clearTimeout(timer);
    }, [isWaiting, fetchExercises]),
  );
}

import { useCallback, useRef, useState } from 'react';
import { useFocusEffect } from 'expo-router';

import { useCoachingStore } from '@/coaching/store';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { loadTraining } from '../logging/loadTraining';
import { useStore } from '../store';
import type { LoadOptions } from '../sync/types';
import { createDetailWatch } from './detailWatch';

/** Keeps the list, the exercises of the workouts that it has drawn and the coach's plan loaded while the screen shows. */
export function useWorkoutLoads() {
  const [details] = useState(createDetailWatch);
  /** A workout was made that the list hasn't heard of. */
  const isListOutdated = useRef(false);

  const [drawn] = useState(() => new Set<string>());
  const loadDetails = useCallback(() => {
    const { loadWorkoutExercisesBatch, ...known } = useStore.getState();
    const workouts = known.workouts.filter(({ id }) => drawn.has(id));
    const { missing, outdated } = details.wanted({ ...known, workouts });
    if (missing.length > 0) void loadWorkoutExercisesBatch(missing, { maxAgeMs: CACHE_TTL.long });
    if (outdated.length > 0) void loadWorkoutExercisesBatch(outdated, { force: true });
  }, [details, drawn]);
  /** For every card that is drawn in full. Those that only fly by need no exercises. */
  const needDetails = useCallback(
    (id: string) => {
      drawn.add(id);
      // One load for all cards that are drawn at the same time.
      queueMicrotask(loadDetails);
    },
    [drawn, loadDetails],
  );

  /** Another device may have changed their exercises, of which the list only tells the number. */
  const renewDetails = useCallback(
    (options: LoadOptions) => {
      const { workouts, workoutExercisesById, loadWorkoutExercisesBatch } = useStore.getState();
      const known = workouts.map(({ id }) => id).filter((id) => drawn.has(id) && workoutExercisesById[id]);
      void loadWorkoutExercisesBatch(known, options);
    },
    [drawn],
  );

  const load = useCallback(
    async (maxAgeMs?: number, ofDetails: LoadOptions = { maxAgeMs: CACHE_TTL.long, renew: true }) => {
      details.retry();
      loadDetails();
      renewDetails(ofDetails);
      void loadTraining();
      await Promise.all([useStore.getState().loadWorkouts({ maxAgeMs }), useCoachingStore.getState().loadActivePlan()]);
    },
    [details, loadDetails, renewDetails],
  );

  useFocusEffect(useCallback(() => useStore.subscribe(loadDetails), [loadDetails]));
  useLoadWhenShown(
    useCallback(() => {
      void load(isListOutdated.current ? undefined : CACHE_TTL.medium);
      isListOutdated.current = false;
    }, [load]),
  );

  return {
    needDetails,
    refresh: () => load(undefined, { force: true }),
    expectWorkout: (workoutId: string) => {
      isListOutdated.current = true;
      useStore.getState().noteMadeWorkout(workoutId);
    },
  };
}

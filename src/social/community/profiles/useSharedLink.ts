import { useCallback } from 'react';
import { useFocusEffect, useLocalSearchParams, useRouter } from 'expo-router';

import { useIsOnline } from '@/core/connectivity';

import { isSameUser } from './records';
import { usePublicProfileStore } from './store';

interface SharedLinkOptions {
  username: string;
  /** The person's page is there, and open to the viewer. */
  canView: boolean;
  showExercises(): void;
  onGone(): void;
}

/** The page comes to rest before the player covers it. */
const REST_MS = 500;

/** Opens the workout or exercise that a shared link to somebody's page names. Once: the page then forgets it. */
export function useSharedLink({ username, canView, showExercises, onGone }: SharedLinkOptions): void {
  const router = useRouter();
  const isOnline = useIsOnline();
  const { sharedWorkoutId: workoutId, sharedExerciseId: exerciseId } = useLocalSearchParams<{
    sharedWorkoutId?: string;
    sharedExerciseId?: string;
  }>();
  const { loadWorkoutDetail, loadExerciseById } = usePublicProfileStore.getState();

  const forget = useCallback(
    () => router.setParams({ sharedWorkoutId: undefined, sharedExerciseId: undefined }),
    [router],
  );

  useFocusEffect(
    useCallback(() => {
      if (!canView || !workoutId) return;
      void loadWorkoutDetail(username, workoutId);
      const timer = setTimeout(() => {
        forget();
        router.push({ pathname: '/workouts/[id]/play', params: { id: workoutId, username } });
      }, REST_MS);
      return () => clearTimeout(timer);
    }, [canView, workoutId, username, loadWorkoutDetail, forget, router]),
  );

  useFocusEffect(
    useCallback(() => {
      if (!canView || !exerciseId || !isOnline) return;
      let isWanted = true;
      const open = async () => {
        showExercises();
        const exercise = await loadExerciseById(exerciseId);
        // Without an answer it is asked for again when the connection is back.
        if (!isWanted || exercise === undefined) return;
        forget();
        if (!exercise || !isSameUser(exercise.ownerUsername || username, username)) return onGone();
        router.push({ pathname: '/player/single', params: { exerciseId, source: 'public', username } });
      };
      void open();
      return () => {
        isWanted = false;
      };
    }, [canView, exerciseId, isOnline, username, loadExerciseById, showExercises, onGone, forget, router]),
  );
}

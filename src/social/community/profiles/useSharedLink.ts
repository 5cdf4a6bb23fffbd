import { useCallback } from 'react';
import { useFocusEffect, useLocalSearchParams, useRouter } from 'expo-router';

import { useIsOnline } from '@/core/connectivity';

import { isSameUser } from '@/social/follow';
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

  const forgetLink = useCallback(
    (andThen: () => void) => {
      router.setParams({ sharedWorkoutId: undefined, sharedExerciseId: undefined });
      // In a step of its own, or a browser's history would keep the link and open it again on the way back.
      setTimeout(andThen);
    },
    [router],
  );

  useFocusEffect(
    useCallback(() => {
      if (!canView || !workoutId) return;
      void loadWorkoutDetail(username, workoutId);
      const play = () => router.push({ pathname: '/workouts/[id]/play', params: { id: workoutId, username } });
      const timer = setTimeout(() => forgetLink(play), REST_MS);
      return () => clearTimeout(timer);
    }, [canView, workoutId, username, loadWorkoutDetail, forgetLink, router]),
  );

  useFocusEffect(
    useCallback(() => {
      if (!canView || !exerciseId || !isOnline) return;
      let isWanted = true;
      const play = () =>
        router.push({ pathname: '/player/single', params: { exerciseId, source: 'public', username } });
      const open = async () => {
        showExercises();
        const exercise = await loadExerciseById(exerciseId);
        // Without an answer it is asked for again when the connection is back.
        if (!isWanted || exercise === undefined) return;
        const isTheirs = exercise && isSameUser(exercise.ownerUsername || username, username);
        forgetLink(isTheirs ? play : onGone);
      };
      void open();
      return () => {
        isWanted = false;
      };
    }, [canView, exerciseId, isOnline, username, loadExerciseById, showExercises, onGone, forgetLink, router]),
  );
}

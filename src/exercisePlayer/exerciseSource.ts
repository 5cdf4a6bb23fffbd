import { useMemo } from 'react';

import { usePublicProfileStore, useShownProfile } from '@/social/community/profiles/store';

import type { Exercise } from '@/exercises/records';
import { useExerciseStore } from '@/exercises/store';

/** The list that the player goes through. */
export interface ExerciseSource {
  exercises: readonly Exercise[];
  /** There is a next page. */
  hasMore: boolean;
  /** Whether the list has been asked for, if without an answer. */
  isKnown: boolean;
  /** It was asked for, and nobody has answered. */
  hasFailed: boolean;
  isLoading: boolean;
  /** Unless it is there. */
  load(): void;
  /** Gives the list as it is then. */
  loadMore(): Promise<readonly Exercise[]>;
  /** Shows a change in a list of the source's own. */
  showExercise?(id: string, fields: Partial<Exercise>): void;
}

export function useOwnExercises(): ExerciseSource {
  const exercises = useExerciseStore((store) => store.myExercises);
  const hasMore = useExerciseStore((store) => store.myExercisesNextPage !== null);
  const isKnown = useExerciseStore((store) => store.myExercisesAnswer !== 'none');
  const hasFailed = useExerciseStore((store) => store.myExercisesAnswer === 'failed');
  const isLoading = useExerciseStore((store) => store.isLoadingMyExercises);
  return { exercises, hasMore, isKnown, hasFailed, isLoading, ...ownActions };
}

const ownActions = {
  load() {
    const { myExercises, fetchMyExercises } = useExerciseStore.getState();
    if (myExercises.length === 0) void fetchMyExercises();
  },
  async loadMore() {
    await useExerciseStore.getState().fetchMoreMyExercises();
    return useExerciseStore.getState().myExercises;
  },
};

/** What somebody shares on their page, as everybody sees it: they change it in their own list. */
export function usePublicExercises(username: string): ExerciseSource {
  const shared = useShownProfile(username, (profile) => profile.exercises);
  const exercises = useMemo(() => shared.map((exercise) => ({ ...exercise, isOwner: false })), [shared]);
  const hasMore = useShownProfile(username, (profile) => profile.exercisesNextPage !== null);
  const isKnown = useShownProfile(username, (profile) => profile.exercisesAnswer !== 'none');
  const hasFailed = useShownProfile(username, (profile) => profile.exercisesAnswer === 'failed');
  const isLoading = useShownProfile(username, (profile) => profile.isLoadingExercises);
  const actions = useMemo(() => {
    const { loadExercises, loadMoreExercises, showExercise } = usePublicProfileStore.getState();
    const profile = () => usePublicProfileStore.getState().profiles.get(username);
    return {
      load() {
        if (profile()?.exercisesAnswer !== 'known') void loadExercises(username);
      },
      async loadMore() {
        await loadMoreExercises(username);
        return profile()?.exercises ?? [];
      },
      showExercise,
    };
  }, [username]);
  return { exercises, hasMore, isKnown, hasFailed, isLoading, ...actions };
}

/*
 * Connects the exercise store's two lists, the viewer's own and the public ones, to
 * `ExerciseGrid`. `useExerciseLists` has both fetched for the screen, and each component then only
 * reads its list from the store, with functions to retry and to get the next page. A screen that
 * shows either component therefore needs the hook as well, since neither fetches on being drawn.
 */
import { isAwaited } from '@/exercises/library';
import { useExerciseStore } from '@/exercises/store';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { ExerciseGrid, type ExerciseGridProps } from './ExerciseGrid';

/**
 * What the screen decides; the data and its loading state come from the store.
 */
type ListProps = Pick<ExerciseGridProps, 'pictureOf' | 'standInOf' | 'message' | 'onAddPress'>;

/**
 * Defined outside any component, so the hook gets the same function at each render. Neither fetch
 * waits for the other.
 */
const loadBoth = () => {
  const { fetchMyExercises, fetchPublicExercises } = useExerciseStore.getState();
  void fetchMyExercises();
  void fetchPublicExercises();
};

/** Keeps both lists loaded while the screen shows. */
export const useExerciseLists = () => useLoadWhenShown(loadBoth);

/** For who has none yet, everybody's exercises are the shortest way on. */
export function OwnExercises(props: ListProps & Pick<ExerciseGridProps, 'onBrowsePublic'>) {
  const store = useExerciseStore();
  // The caller's props come first, so the store's values win. A next page of null means the end of
  // the list, and the grid stops asking.
  return (
    <ExerciseGrid
      {...props}
      data={store.myExercises}
      isLoading={isAwaited(store.myExercisesAnswer, store.isLoadingMyExercises)}
      hasFailed={store.myExercisesAnswer === 'failed'}
      what="Your exercises"
      onRetry={() => void store.fetchMyExercises()}
      isLoadingMore={store.isLoadingMoreMyExercises}
      hasFailedMore={store.hasFailedMoreMyExercises}
      hasMore={store.myExercisesNextPage !== null}
      onLoadMore={() => void store.fetchMoreMyExercises()}
    />
  );
}

export function PublicExercises(props: ListProps) {
  const store = useExerciseStore();
  return (
    <ExerciseGrid
      {...props}
      data={store.publicExercises}
      isLoading={isAwaited(store.publicExercisesAnswer, store.isLoadingPublicExercises)}
      hasFailed={store.publicExercisesAnswer === 'failed'}
      what="Public exercises"
      onRetry={() => void store.fetchPublicExercises()}
      isLoadingMore={store.isLoadingMorePublicExercises}
      hasFailedMore={store.hasFailedMorePublicExercises}
      hasMore={store.publicExercisesNextPage !== null}
      onLoadMore={() => void store.fetchMorePublicExercises()}
    />
  );
}

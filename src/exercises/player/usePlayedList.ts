import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useMemo, useRef, useState } from 'react';

import type { Exercise } from '../records';
import { useExerciseStore } from '../store';

interface PlayedList {
  /** Missing while there is nothing to play. */
  exercise?: Exercise;
  /** Something to play may still come. */
  isLoading: boolean;
  /** Counted from 0. */
  index: number;
  exercises: readonly Exercise[];
  /** Missing at the end of the list. */
  showNext?(): void;
  /** Missing at its beginning. */
  showPrevious?(): void;
}

/**
 * The viewer's exercises one by one, from the one that the screen was opened with. Where that isn't among them, such as
 * somebody else's, it is fetched and follows them.
 */
export function usePlayedList(firstId: string | undefined): PlayedList {
  const own = useExerciseStore((store) => store.myExercises);
  const fetched = useExerciseStore((store) => store.exercises);
  const hasMore = useExerciseStore((store) => store.myExercisesNextPage !== null);
  const isOwnListKnown = useExerciseStore((store) => store.myExercisesAnswer !== 'none');
  const isLoadingOwnList = useExerciseStore((store) => store.isLoadingMyExercises);
  const { fetchMyExercises, fetchMoreMyExercises, fetchExerciseById } = useExerciseStore.getState();

  // By its id, so that the list may change around the exercise that shows.
  const [shownId, setShownId] = useState(firstId);
  const isOwn = own.some(({ id }) => id === firstId);
  const exercises = useMemo(
    () => (isOwn ? own : [...own, ...fetched.filter(({ id }) => id === firstId)]),
    [own, fetched, isOwn, firstId],
  );
  useFocusEffect(
    useCallback(() => {
      if (useExerciseStore.getState().myExercises.length === 0) void fetchMyExercises();
    }, [fetchMyExercises]),
  );

  const wasFetched = useRef(false);
  const [isFetching, setIsFetching] = useState(firstId !== undefined);
  useEffect(() => {
    if (!firstId || isOwn || !isOwnListKnown || wasFetched.current) return;
    // Once only: what can't be had would be asked for without end.
    wasFetched.current = true;
    void fetchExerciseById(firstId).then(() => setIsFetching(false));
  }, [firstId, isOwn, isOwnListKnown, fetchExerciseById]);

  const place = exercises.findIndex(({ id }) => id === shownId);
  const index = Math.max(0, place);
  // What stands in for a missing one stays, too, when others come in before it.
  if (place < 0 && !isFetching && exercises[0]) setShownId(exercises[0].id);

  const showMore = async () => {
    await fetchMoreMyExercises();
    const next = useExerciseStore.getState().myExercises[own.length];
    // Unless another one was chosen meanwhile.
    if (next) setShownId((id) => (id === shownId ? next.id : id));
  };
  const show = (exercise: Exercise | undefined) => exercise && (() => setShownId(exercise.id));
  return {
    exercise: exercises[index],
    isLoading: isLoadingOwnList || !isOwnListKnown || isFetching,
    index,
    exercises,
    showNext: show(exercises[index + 1]) ?? (hasMore ? () => void showMore() : undefined),
    showPrevious: show(exercises[index - 1]),
  };
}

import { useCallback, useEffect, useMemo, useRef, useState } from 'react';

import type { Exercise } from '@/exercises/records';
import { useExerciseStore } from '@/exercises/store';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import type { ExerciseSource } from './exerciseSource';

export interface PlayedList {
  /** Missing while there is nothing to play, or not what was asked for. */
  exercise?: Exercise;
  /** Something to play may still come. */
  isLoading: boolean;
  /** Nobody has answered: there may be something to play. */
  hasFailed: boolean;
  retry(): void;
  /** There when only the exercise that was asked for is missing: nobody should take another one for it. */
  showOthers?(): void;
  /** Counted from 0. */
  index: number;
  exercises: readonly Exercise[];
  /** Missing at the end of the list. */
  showNext?(): void;
  /** Missing at its beginning. */
  showPrevious?(): void;
}

/**
 * The exercises of a list one by one, from the one that the screen was opened with. Where that isn't among them, such as
 * somebody else's in the viewer's own list, it is fetched and follows them.
 */
export function usePlayedList(firstId: string | undefined, source: ExerciseSource): PlayedList {
  const { exercises: listed, hasMore, isKnown, load, loadMore } = source;
  const fetched = useExerciseStore((store) => store.exercises);
  const { fetchExerciseById } = useExerciseStore.getState();

  // By its id, so that the list may change around the exercise that shows.
  const [shownId, setShownId] = useState(firstId);
  const isListed = listed.some(({ id }) => id === firstId);
  const exercises = useMemo(
    () => (isListed ? listed : [...listed, ...fetched.filter(({ id }) => id === firstId)]),
    [listed, fetched, isListed, firstId],
  );

  const wasFetched = useRef(false);
  const [isFetching, setIsFetching] = useState(firstId !== undefined);
  const isMissing = useRef(false);
  const fetchFirst = useCallback(async () => {
    if (!firstId) return;
    isMissing.current = (await fetchExerciseById(firstId)) === null;
    setIsFetching(false);
  }, [firstId, fetchExerciseById]);
  const loadMissing = useCallback(() => {
    load();
    if (isMissing.current) void fetchFirst();
  }, [load, fetchFirst]);
  useLoadWhenShown(loadMissing);
  useEffect(() => {
    if (isListed || wasFetched.current) return;
    // At once, since whoever follows a link waits for this one and not for the list. And once only: what can't be had
    // would be asked for without end.
    wasFetched.current = true;
    void fetchFirst();
  }, [isListed, fetchFirst]);
  const retry = () => {
    setIsFetching(firstId !== undefined);
    void fetchFirst();
    load();
  };

  const place = exercises.findIndex(({ id }) => id === shownId);
  const isMissingFirst = place < 0 && firstId !== undefined && shownId === firstId;
  const index = Math.max(0, place);
  // What stands in for one that has gone meanwhile stays, too, when others come in before it.
  if (place < 0 && !isMissingFirst && exercises[0]) setShownId(exercises[0].id);

  const showMore = async () => {
    const next = (await loadMore())[listed.length];
    // Unless another one was chosen meanwhile.
    if (next) setShownId((id) => (id === shownId ? next.id : id));
  };
  const show = (exercise: Exercise | undefined) => exercise && (() => setShownId(exercise.id));
  return {
    exercise: isMissingFirst ? undefined : exercises[index],
    isLoading: source.isLoading || !isKnown || isFetching,
    hasFailed: source.hasFailed,
    retry,
    showOthers: isMissingFirst ? show(exercises[0]) : undefined,
    index,
    exercises,
    showNext: show(exercises[index + 1]) ?? (hasMore ? () => void showMore() : undefined),
    showPrevious: show(exercises[index - 1]),
  };
}

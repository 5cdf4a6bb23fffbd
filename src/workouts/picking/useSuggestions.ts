/*
 * Turns what is typed into a field, or else a title, into one query and keeps the exercise store
 * loaded with what fits it. Typing sets `typed` at once and `applied` after a pause;
 * `resolveAddExerciseSuggestionQuery` picks the query from both and the title. A new query makes a
 * new `load`, and the store's answer comes back with flags that tell waiting, failure and typing
 * apart.
 */
import { useCallback, useEffect, useRef, useState } from 'react';

import { useExerciseStore } from '@/exercises/store';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import {
  ADD_EXERCISE_SEARCH_MIN_LENGTH,
  normalizeAddExerciseSuggestionQuery,
  resolveAddExerciseSuggestionQuery,
} from './suggestionQuery';

const PAUSE_MS = 300;
const isSearch = (query: string) => query.length >= ADD_EXERCISE_SEARCH_MIN_LENGTH;

/** Exercises for a title, or for what somebody searches instead. */
export function useSuggestions(suggestedTitle: string) {
  // Kept exactly as entered, since the field shows it; `applied` holds the trimmed search.
  const [typed, setTyped] = useState('');
  const [applied, setApplied] = useState('');
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(pause.current), []);

  const words = normalizeAddExerciseSuggestionQuery(typed);
  // The timer has to go first, or a search still pending would overwrite this one when its pause
  // ends.
  const apply = (search: string) => {
    clearTimeout(pause.current);
    setApplied(search);
  };
  const type = (text: string) => {
    setTyped(text);
    const search = normalizeAddExerciseSuggestionQuery(text);
    // Too short to search, so the title takes over without a pause: "squat" cut down to "s"
    // empties `applied` right away.
    if (!isSearch(search)) return apply('');
    clearTimeout(pause.current);
    pause.current = setTimeout(() => setApplied(search), PAUSE_MS);
  };

  const { query, source, isDebouncing } = resolveAddExerciseSuggestionQuery({
    titleQuery: suggestedTitle,
    typedQuery: typed,
    debouncedTypedQuery: applied,
  });
  const { fetchSuggestedExercises, clearSuggestedExercises, ...store } = useExerciseStore();
  const load = useCallback(() => {
    if (isSearch(query)) void fetchSuggestedExercises(query);
    else clearSuggestedExercises();
  }, [query, fetchSuggestedExercises, clearSuggestedExercises]);
  useLoadWhenShown(load);
  // The next one to come here begins with nothing, not with what others looked for.
  useEffect(() => clearSuggestedExercises, [clearSuggestedExercises]);

  // The store may still hold the answer to another query, for instance just after this one
  // changed. Until the two match, the list counts as loading.
  const isAsked = store.suggestedExercisesQuery === query;
  return {
    typed,
    type,
    /** At once, without waiting for a pause. */
    search: () => isSearch(words) && apply(words),
    query,
    source,
    exercises: store.suggestedExercises,
    isLoading: isSearch(query) && (store.isLoadingSuggestedExercises || !isAsked),
    hasFailed: isSearch(query) && store.suggestedExercisesAnswer === 'failed',
    isSearching: isSearch(words) && (isDebouncing || (store.isLoadingSuggestedExercises && isAsked)),
    retry: load,
  };
}

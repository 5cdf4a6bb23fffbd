import { resolveAddExerciseSuggestionQuery } from './suggestionQuery';

test.each([
  // What is typed, what was typed at the last pause, what that asks for.
  ['', '', 'Row', 'title', false],
  [' s ', '', 'Row', 'title', false],
  ['s', 'squat', 'Row', 'title', false],
  ['sq', '', 'Row', 'title', true],
  ['squat', 'sq', 'sq', 'search', true],
  ['  squat ', 'squat', 'squat', 'search', false],
])('typing "%s" after "%s" searches for "%s"', (typedQuery, debouncedTypedQuery, query, source, isDebouncing) => {
  expect(resolveAddExerciseSuggestionQuery({ titleQuery: ' Row ', typedQuery, debouncedTypedQuery })).toEqual({
    query,
    source,
    isDebouncing,
  });
});

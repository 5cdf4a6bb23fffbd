/** The shortest search that is worth asking the server for. */
export const ADD_EXERCISE_SEARCH_MIN_LENGTH = 2;

export const normalizeAddExerciseSuggestionQuery = (text: unknown): string => String(text ?? '').trim();

const isTooShort = (query: string) => query.length < ADD_EXERCISE_SEARCH_MIN_LENGTH;

interface Queries {
  /** The title of the exercise that the suggestions are for. */
  titleQuery: unknown;
  typedQuery: unknown;
  /** What was typed when somebody last paused. */
  debouncedTypedQuery: unknown;
}

export interface SuggestionQuery {
  /** May be too short to ask the server for. */
  query: string;
  source: 'title' | 'search';
  /** The search is still being typed. */
  isDebouncing: boolean;
}

/** What to suggest exercises for: the search once there is one, and the title until then. */
export function resolveAddExerciseSuggestionQuery(queries: Queries): SuggestionQuery {
  const title = normalizeAddExerciseSuggestionQuery(queries.titleQuery);
  const typed = normalizeAddExerciseSuggestionQuery(queries.typedQuery);
  const applied = normalizeAddExerciseSuggestionQuery(queries.debouncedTypedQuery);
  if (isTooShort(typed)) return { query: title, source: 'title', isDebouncing: false };
  if (isTooShort(applied)) return { query: title, source: 'title', isDebouncing: true };
  return { query: applied, source: 'search', isDebouncing: typed !== applied };
}

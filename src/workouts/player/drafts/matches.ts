import { client } from '@/core/api/client';
import { getIsOnline } from '@/core/connectivity';
import { logFailure } from '@/core/logFailure';
import { extractResults, type PagedResponse } from '@/core/api/paging';
import { normalizeExercise, type Exercise } from '@/exercises/records';

import { ADD_EXERCISE_SEARCH_MIN_LENGTH } from '../../picking/suggestionQuery';

const MATCHES_CHECKED = 8;
/** Where reception is bad, nobody waits longer for a hint. */
const TIMEOUT_MS = 8000;

/** Titles that only differ in capitals or blanks mean the same exercise. */
export const normalizeExerciseTitleForMatch = (title: string | undefined): string =>
  (title ?? '').trim().toLowerCase().replace(/\s+/g, ' ');

/** Long enough to look for exercises that match. */
export const isSearchable = (title: string): boolean =>
  normalizeExerciseTitleForMatch(title).length >= ADD_EXERCISE_SEARCH_MIN_LENGTH;

/** The exercises that fit a title, the best match first. */
export async function findMatches(title: string, limit: number): Promise<Exercise[]> {
  const { data } = await client.get<PagedResponse<object>>('/api/exercises/suggest/', {
    params: { q: title.trim(), limit },
    timeout: TIMEOUT_MS,
  });
  return extractResults(data)
    .map(normalizeExercise)
    .filter(({ id }) => id);
}

/** An exercise that already has this title. Where the server can't tell there is none: a title isn't held up by that. */
export async function findDuplicateExerciseForTitle(title: string): Promise<Exercise | undefined> {
  if (!isSearchable(title) || !getIsOnline()) return undefined;
  const wanted = normalizeExerciseTitleForMatch(title);
  try {
    const matches = await findMatches(title, MATCHES_CHECKED);
    return matches.find(({ name }) => normalizeExerciseTitleForMatch(name) === wanted);
  } catch (error) {
    logFailure('Failed to check duplicate exercise title', error);
    return undefined;
  }
}

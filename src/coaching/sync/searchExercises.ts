import { client } from '@/core/api/client';
import { eachOf } from '@/core/api/paging';
import { cacheKeyForRequest, CACHE_TTL, isCacheEntryStale } from '@/core/cache/jsonCache';
import { keep, readKept } from '@/core/cache/readThrough';
import { logFailure } from '@/core/logFailure';

import { exerciseResultFrom, type CoachingExerciseResult } from '../planRecords';
import type { PlanActions } from './types';

const SEARCH_PATH = '/api/coaching/exercises/search/';

type Search = PlanActions['searchExercises'];

const isFound = (query: string, scope: Parameters<Search>[1]) => {
  const wanted = query.trim().toLowerCase();
  return ({ name, muscleGroup, isOwn }: CoachingExerciseResult) =>
    (scope === 'all' || isOwn) && `${name}\n${muscleGroup}`.toLowerCase().includes(wanted);
};

/** The device keeps the whole list, which has to do where the server is out of reach. */
export const searchExercises: Search = async (query, scope, show) => {
  const key = cacheKeyForRequest(SEARCH_PATH);
  const kept = await readKept<unknown>(key);
  const known = kept && eachOf(kept.value, exerciseResultFrom).filter(isFound(query, scope));
  if (known) show?.(known);
  try {
    const { data } = await client.get(SEARCH_PATH, { params: { q: query, scope } });
    if (query === '' && scope === 'all') keep(key, data, CACHE_TTL.day);
    return eachOf(data, exerciseResultFrom);
  } catch (error) {
    if (!known) throw error;
    return known;
  }
};

/** Once a day, so that a coach can add exercises where there is no reception. Never rejects. */
export async function keepExercises(): Promise<void> {
  const kept = await readKept<unknown>(cacheKeyForRequest(SEARCH_PATH));
  if (kept && !isCacheEntryStale(kept.expiresAt, Date.now())) return;
  await searchExercises('', 'all').catch((error: unknown) => logFailure('Failed to keep the exercises', error));
}

import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep, readKept } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import type { LocalDate } from '@/core/localDate';

import type { PlannedSet } from '../sync/planSet';
import { normalizeSession } from './records';
import { withPlannedSet } from './sessionChanges';
import { trainingDate } from './trainingDay';

export const SESSIONS_PATH = '/api/workout-sessions/';

/** With bad reception nobody waits longer for an answer than for the next set. */
export const SESSION_LIMIT = { timeout: 20_000 };

/** Where the device keeps what was trained of a workout on a day. */
export const sessionKey = (workoutId: string, date: LocalDate) =>
  cacheKeyForRequest(SESSIONS_PATH, { workoutId, date });

/** The kept session follows the workout, as the server's does: it is what shows after a restart without reception. */
export async function keepPlannedSet({ workoutId, ...planned }: PlannedSet): Promise<void> {
  const key = sessionKey(workoutId, trainingDate());
  const kept = await readKept<object>(key);
  if (kept) keep(key, withPlannedSet(normalizeSession(kept.value), planned), CACHE_TTL.day);
}

/** The server's session of that day, which begins with this where there is none. */
export async function requestSession(workoutId: string, date: LocalDate): Promise<object> {
  const { data } = await client.post<object>(SESSIONS_PATH, { workoutId, date }, SESSION_LIMIT);
  return data;
}

import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep, keepSurely, readKept } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import type { LocalDate } from '@/core/localDate';

import type { WorkoutDetailPayload } from '../records';
import { readAnswer } from '../sync/cache';
import { pathOf } from '../sync/paths';
import type { PlannedSet } from '../sync/planSet';
import { normalizeSession, synthesizeSession, type WorkoutLoggingSession } from './records';
import { emptySession, isOfDay, withPlannedSet } from './sessionChanges';
import { trainingDate } from './trainingDay';

export const SESSIONS_PATH = '/api/workout-sessions/';
export const SETS_PATH = '/api/workout-session-sets/';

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

/** The day's session as the device knows it: as the server has last told of it, or else as the workout plans it. */
export async function keptSession(workoutId: string, date: LocalDate): Promise<WorkoutLoggingSession> {
  const kept = await readKept<object>(sessionKey(workoutId, date));
  if (kept && isOfDay(kept.value, date)) return normalizeSession(kept.value);
  const workout = await readAnswer<WorkoutDetailPayload>(pathOf(workoutId));
  return (workout && synthesizeSession(workoutId, date, workout.answer)) ?? emptySession(workoutId, date);
}

/** Keeps what a change has made of a day's session, and gives it. An answer of another day doesn't say that. */
export async function keepChanged(
  { workoutId, date }: { workoutId: string; date: LocalDate },
  answer: unknown,
  change: (session: WorkoutLoggingSession) => WorkoutLoggingSession,
): Promise<object> {
  const key = sessionKey(workoutId, date);
  const session = isOfDay(answer, date) ? (answer as object) : change(await keptSession(workoutId, date));
  // Only then the queue forgets the change.
  await keepSurely(key, session, CACHE_TTL.day);
  return session;
}

/** The server's session of that day, which begins with this where there is none. Some only know that of their own day. */
export async function requestSession(workoutId: string, date: LocalDate): Promise<object> {
  const { data } = await client.post<object>(SESSIONS_PATH, { workoutId, date }, SESSION_LIMIT);
  return data;
}

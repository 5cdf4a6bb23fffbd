import { byPhoneClock } from '@/core/api/serverClock';
import { remainingRestSeconds, type Rest } from '@/exercises/sets/rest';

import type { LiveSession, SessionExercise } from '../sessionRecords';
import { completedSets } from './changes';

/** The running rests by exercise. Each phone counts them on its own. */
export type Rests = Readonly<Record<string, Rest>>;

/** Of a session that says nothing about it. */
const USUAL_REST_SEC = 60;

const none: Rests = {};

export const restSecOf = ({ restSec }: SessionExercise): number => restSec || USUAL_REST_SEC;

/** Counted from when the last set was done, however late this phone hears of it. */
function restAfterSet(exercise: SessionExercise, now: number): Rest {
  const ends = completedSets(exercise).flatMap(({ completedAt }) =>
    completedAt ? byPhoneClock(Date.parse(completedAt)) : [],
  );
  const triggeredAt = ends.length > 0 ? Math.min(now, Math.max(...ends)) : now;
  return { triggeredAt, durationSec: restSecOf(exercise) };
}

/** Whoever opens the session in the middle of a rest sees what is left of it. */
function runningRests(exercises: readonly SessionExercise[], now: number): Rests {
  const running = exercises
    .filter((exercise) => !exercise.isCompleted && completedSets(exercise).some(({ completedAt }) => completedAt))
    .map((exercise) => [exercise.id, restAfterSet(exercise, now)] as const);
  return Object.fromEntries(running.filter(([, rest]) => remainingRestSeconds(rest, now) > 0));
}

/**
 * A rest begins with each further set, unless it was the last, and ends when one is taken back or wasn't saved. With the
 * session all rests end.
 */
export function restsAfter(rests: Rests, before: LiveSession | null, after: LiveSession | null, now: number): Rests {
  if (after?.status === 'completed') return none;
  if (!before) return after ? runningRests(after.exercises, now) : none;
  let next = rests;
  for (const exercise of after?.exercises ?? []) {
    const known = before?.exercises.find(({ id }) => id === exercise.id);
    const change = known ? completedSets(exercise).length - completedSets(known).length : 0;
    if (change === 0) continue;
    const { [exercise.id]: ended, ...others } = next;
    const isResting = change > 0 && !exercise.isCompleted;
    next = isResting ? { ...others, [exercise.id]: restAfterSet(exercise, now) } : others;
  }
  return next;
}

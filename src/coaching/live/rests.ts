import { byPhoneClock } from '@/core/api/serverClock';
import { remainingRestSeconds, type Rest } from '@/exercises/sets/rest';

import { completedSets, exerciseKey, type LiveSession, type SessionExercise } from '../sessionRecords';

/** The running rests by the keys of their exercises. Each phone counts them on its own. */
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
    .map((exercise) => [exerciseKey(exercise), restAfterSet(exercise, now)] as const);
  return Object.fromEntries(running.filter(([, rest]) => remainingRestSeconds(rest, now) > 0));
}

/** The client rests all the same when the server refuses a set. */
const trainedSets = ({ loggedSets }: SessionExercise): number =>
  loggedSets.filter((set) => set.isCompleted || set.unsaved === 'refused').length;

/** A rest begins with each further set, unless it was the last, and ends when one is taken back. With the session all end. */
export function restsAfter(rests: Rests, before: LiveSession | null, after: LiveSession | null, now: number): Rests {
  if (after?.status === 'completed') return none;
  if (!before) return after ? runningRests(after.exercises, now) : none;
  let next = rests;
  for (const exercise of after?.exercises ?? []) {
    const key = exerciseKey(exercise);
    const known = before.exercises.find((one) => exerciseKey(one) === key);
    const change = known ? trainedSets(exercise) - trainedSets(known) : 0;
    if (change === 0) continue;
    const { [key]: ended, ...others } = next;
    const rest = restAfterSet(exercise, now);
    // What comes late from a phone without reception may be over.
    const isResting = change > 0 && !exercise.isCompleted && remainingRestSeconds(rest, now) > 0;
    next = isResting ? { ...others, [key]: rest } : others;
  }
  return next;
}

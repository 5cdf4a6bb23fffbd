import { addDays, dayNumber } from '../../clock';

/** Somebody who was away for longer begins again. */
const REPAIRABLE_DAYS = 14;
export const FREEZES_A_MONTH = 2;

export interface Streak {
  currentDays: number;
  longestDays: number;
  /** The missed day that parts the streak from the one before it, while a freeze can still join the two. */
  repairDate: string | null;
}

/**
 * The days in a row on which somebody did something. Today still lies open, and so does yesterday as long as it can be
 * repaired: until the end of the day the streak stands.
 */
export function streakOn(today: string, activeDays: ReadonlySet<string>): Streak {
  const now = dayNumber(today);
  const daysAgo = new Set(Array.from(activeDays, (day) => now - dayNumber(day)));
  const lengthUpTo = (last: number) => {
    let length = 0;
    while (daysAgo.has(last + length)) length += 1;
    return length;
  };
  const ends = [...daysAgo].filter((day) => !daysAgo.has(day - 1));
  const longestDays = Math.max(0, ...ends.map(lengthUpTo));
  const latest = [0, 1, 2].find((day) => daysAgo.has(day));
  if (latest === undefined) return { currentDays: 0, longestDays, repairDate: null };

  const currentDays = lengthUpTo(latest);
  const missed = latest === 2 ? 1 : latest + currentDays;
  const canJoin = missed < REPAIRABLE_DAYS && daysAgo.has(missed + 1);
  return { currentDays, longestDays, repairDate: canJoin ? addDays(today, -missed) : null };
}

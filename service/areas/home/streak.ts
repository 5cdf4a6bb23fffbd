import { addDays, dayNumber } from '../../clock';

/** Somebody who was away for longer begins again. */
const REPAIRABLE_DAYS = 14;
export const FREEZES_A_MONTH = 2;

/** Days in a row on which somebody did something, as `dayNumber` counts them. */
interface Stretch {
  first: number;
  last: number;
}

export interface Streak {
  currentDays: number;
  longestDays: number;
  /** The missed day that parts the streak from the one before it, while a freeze can still join the two. */
  repairDate: string | null;
}

/** From the earliest to the latest. Takes the days in any order. */
export function stretchesOf(days: Iterable<string>): Stretch[] {
  const stretches: Stretch[] = [];
  for (const day of [...new Set(days)].sort().map(dayNumber)) {
    const latest = stretches.at(-1);
    if (latest?.last === day - 1) latest.last = day;
    else stretches.push({ first: day, last: day });
  }
  return stretches;
}

const lengthOf = ({ first, last }: Stretch) => last - first + 1;

/**
 * The stretch that still goes on, and the longest. Today still lies open, and so does yesterday as long as it can be
 * repaired: until the end of the day the streak stands. What is planned for tomorrow isn't done yet.
 */
export function streakOn(today: string, stretches: readonly Stretch[]): Streak {
  const now = dayNumber(today);
  const past = stretches
    .filter(({ first }) => first <= now)
    .map(({ first, last }) => ({ first, last: Math.min(last, now) }));
  const longestDays = Math.max(0, ...past.map(lengthOf));
  const [before, latest] = [past.at(-2), past.at(-1)];
  if (!latest || latest.last < now - 2) return { currentDays: 0, longestDays, repairDate: null };

  const missed = latest.last === now - 2 ? now - 1 : latest.first - 1;
  const canJoin = now - missed < REPAIRABLE_DAYS && (missed > latest.last || before?.last === missed - 1);
  return { currentDays: lengthOf(latest), longestDays, repairDate: canJoin ? addDays(today, missed - now) : null };
}

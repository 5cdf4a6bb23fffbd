import { addDays } from '../../clock';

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
  const lengthUpTo = (day: string) => {
    let length = 0;
    while (activeDays.has(addDays(day, -length))) length += 1;
    return length;
  };
  const latest = [0, -1, -2].map((days) => addDays(today, days)).find((day) => activeDays.has(day));
  const ends = [...activeDays].filter((day) => !activeDays.has(addDays(day, 1)));
  const longestDays = Math.max(0, ...ends.map(lengthUpTo));
  if (!latest) return { currentDays: 0, longestDays, repairDate: null };

  const currentDays = lengthUpTo(latest);
  const missed = latest === addDays(today, -2) ? addDays(today, -1) : addDays(latest, -currentDays);
  const canJoin = missed > addDays(today, -REPAIRABLE_DAYS) && activeDays.has(addDays(missed, -1));
  return { currentDays, longestDays, repairDate: canJoin ? missed : null };
}

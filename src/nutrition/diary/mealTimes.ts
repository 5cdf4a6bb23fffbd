import { twoDigits } from '@/core/numbers';

import type { Meal } from '../records';

/** "HH:MM" */
export const writeTime = (hour: number, minute: number): string => [hour, minute].map(twoDigits).join(':');

/** Where the phone is. */
export const timeNow = (now = new Date()): string => writeTime(now.getHours(), now.getMinutes());

/** Without the seconds. */
export const shortTime = (time: string): string => time.slice(0, 5);

const minutesOf = (time: string) => {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return hours * 60 + minutes;
};

/** "08:00–20:30  ·  12h 30m", from the first to the last meal that has a time. Null when that is no span. */
export function eatingWindow(meals: readonly Pick<Meal, 'time'>[]): string | null {
  const times = meals.flatMap(({ time }) => (time ? shortTime(time) : [])).sort();
  const [first, last] = [times[0], times.at(-1)];
  if (!first || !last) return null;
  const span = minutesOf(last) - minutesOf(first);
  if (!(span > 0)) return null;
  const minutes = span % 60;
  return `${first}–${last}  ·  ${Math.floor(span / 60)}h${minutes > 0 ? ` ${minutes}m` : ''}`;
}

/** Where the two wheels stand: the minutes on the nearest five, of the same hour. */
export function wheelTime(time: string): { hour: number; minute: number } {
  const [hour = 0, minutes = 0] = time.split(':').map(Number);
  return { hour, minute: (Math.round(minutes / 5) * 5) % 60 };
}

import { clockTime, weekdayAndDay } from '@/core/format';
import { addDaysIso, type LocalDate } from '@/core/localDate';
import { twoDigits } from '@/core/numbers';

import { wallTimeOf } from '../wallTime';

/** "Monday, Jan 5" and "9:05 AM" */
export const formatDateTime = (at: string) => ({ date: weekdayAndDay(at), time: clockTime(at) });

const CLOCK = /^(\d{1,2})(?:[:.](\d{1,2}))?\s*(AM|PM)?$/;

/** The clock may skip an hour in spring, and no clock shows 25:00. */
const exists = (moment: string): boolean => wallTimeOf(new Date(moment)) === moment;

/**
 * What the clock on the wall will say, from a date as "YYYY-MM-DD" and a time as somebody types it: "9PM", "9:30 am",
 * "14:30". Null when there is no such moment.
 */
export function buildIso(date: string, time: string): string | null {
  const read = CLOCK.exec(time.trim().toUpperCase() || '9:00');
  if (!read) return null;
  const [, typedHour, minute = '0', half] = read;
  let hour = Number(typedHour);
  if (half === 'PM' && hour !== 12) hour += 12;
  if (half === 'AM' && hour === 12) hour = 0;
  const moment = `${date}T${twoDigits(hour)}:${twoDigits(Number(minute))}:00`;
  return exists(moment) ? moment : null;
}

export const getWeekDays = (firstDay: LocalDate): LocalDate[] =>
  Array.from({ length: 7 }, (_, index) => addDaysIso(firstDay, index));

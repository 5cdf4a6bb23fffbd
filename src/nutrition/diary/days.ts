import { shortDay, weekdayAndDay, writeDay } from '@/core/format';
import { addDaysIso, localToday, type LocalDate } from '@/core/localDate';

/** "Today", "Yesterday", "Tomorrow", or "Tuesday, Mar 4". */
export function dayLabel(day: LocalDate, today = localToday()): string {
  if (day === today) return 'Today';
  if (day === addDaysIso(today, -1)) return 'Yesterday';
  if (day === addDaysIso(today, 1)) return 'Tomorrow';
  return weekdayAndDay(day, today);
}

/** "Tuesday, March 4" */
export const longDay = (day: LocalDate): string =>
  `${writeDay(day, { weekday: 'long' })}, ${shortDay(day, undefined, 'long')}`;

/** The day that somebody has typed as "2027-03-04"; null when there is none such. */
export function readDay(text: string): LocalDate | null {
  const day = text.trim();
  return /^\d{4}-\d{2}-\d{2}$/.test(day) && addDaysIso(day, 0) === day ? day : null;
}

import { shortDay } from '@/core/format';
import { addDaysIso, localDateOf, localToday, type LocalDate } from '@/core/localDate';

/** Null for a time that can't be read. */
const dayOf = (time: string | null | undefined): LocalDate | null =>
  time && !Number.isNaN(Date.parse(time)) ? localDateOf(time) : null;

export const sameDay = (one: string | null | undefined, other: string | null | undefined): boolean =>
  dayOf(one) !== null && dayOf(one) === dayOf(other);

/** "Today", "Yesterday", "Dec 30"; "" for a time that can't be read. */
export function dayLabel(time: string | null | undefined, today: LocalDate = localToday()): string {
  const day = dayOf(time);
  if (day === today) return 'Today';
  return day === addDaysIso(today, -1) ? 'Yesterday' : shortDay(day, today);
}

import { shortDay } from '@/core/format';
import { addDaysIso, localDateOf, localToday, type LocalDate } from '@/core/localDate';

const isReadable = (time: string | null | undefined): time is string =>
  Boolean(time) && !Number.isNaN(Date.parse(time!));

export const sameDay = (one: string | null | undefined, other: string | null | undefined): boolean =>
  isReadable(one) && isReadable(other) && localDateOf(one) === localDateOf(other);

/** "Today", "Yesterday", "Dec 30"; "" for a time that can't be read. */
export function dayLabel(time: string | null | undefined, today: LocalDate = localToday()): string {
  if (!isReadable(time)) return '';
  const day = localDateOf(time);
  if (day === today) return 'Today';
  if (day === addDaysIso(today, -1)) return 'Yesterday';
  return shortDay(day, today);
}

import { addDaysIso, localDateOf, localToday, type LocalDate } from '@/core/localDate';

const hours = new Intl.DateTimeFormat(undefined, { hour: '2-digit', minute: '2-digit' });
const thisYear = new Intl.DateTimeFormat(undefined, { month: 'short', day: 'numeric' });
const otherYears = new Intl.DateTimeFormat(undefined, { month: 'short', day: 'numeric', year: 'numeric' });

const isReadable = (time: string | null | undefined): time is string =>
  Boolean(time) && !Number.isNaN(Date.parse(time!));

/** "07:21"; "" for a time that can't be read. */
export const timeLabel = (time: string | null | undefined): string =>
  isReadable(time) ? hours.format(Date.parse(time)) : '';

export const sameDay = (one: string | null | undefined, other: string | null | undefined): boolean =>
  isReadable(one) && isReadable(other) && localDateOf(one) === localDateOf(other);

/** "Today", "Yesterday", "Dec 30"; "" for a time that can't be read. */
export function dayLabel(time: string | null | undefined, today: LocalDate = localToday()): string {
  if (!isReadable(time)) return '';
  const day = localDateOf(time);
  if (day === today) return 'Today';
  if (day === addDaysIso(today, -1)) return 'Yesterday';
  return (day.slice(0, 4) === today.slice(0, 4) ? thisYear : otherYears).format(Date.parse(time));
}

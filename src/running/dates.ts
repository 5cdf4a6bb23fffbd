import type { LocalDate } from '@/core/localDate';

/** In the phone's own language. Without its time, a date would be read as UTC: the day before, west of Greenwich. */
export const writeDay = (day: LocalDate, parts: Intl.DateTimeFormatOptions): string =>
  new Date(`${day}T00:00`).toLocaleDateString(undefined, parts);

/** "Jul 7" */
export const shortDate = (day: LocalDate): string => writeDay(day, { month: 'short', day: 'numeric' });

import type { LocalDate } from '@/core/localDate';

/** In English, whatever the phone speaks: writeDay('2027-03-05', { month: 'short', day: 'numeric' }) is "Mar 5". */
export const writeDay = (day: LocalDate, parts: Intl.DateTimeFormatOptions): string =>
  new Date(`${day}T00:00`).toLocaleDateString('en-US', parts);

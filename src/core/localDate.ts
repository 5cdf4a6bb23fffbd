import { twoDigits } from './numbers';

/** A calendar day where the phone is, as "YYYY-MM-DD". Comparing two as texts orders them by date. */
export type LocalDate = string;

function format(date: Date): LocalDate {
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

export const localToday = (): LocalDate => format(new Date());

/** The day of an instant: a date, or an ISO 8601 text such as "2024-03-10T23:30:00Z". */
export const localDateOf = (instant: Date | string): LocalDate => format(new Date(instant));

/** Steps on the calendar, not in periods of 24 hours, so no change of the clocks skips or repeats a day. */
export function addDaysIso(day: LocalDate, days: number): LocalDate {
  const [year = NaN, month = NaN, dayOfMonth = NaN] = day.split('-').map(Number);
  return format(new Date(year, month - 1, dayOfMonth + days));
}

/** 0 for a Monday. */
export const weekdayOf = (day: LocalDate): number => (new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7;

export const mondayOf = (day: LocalDate): LocalDate => addDaysIso(day, -weekdayOf(day));

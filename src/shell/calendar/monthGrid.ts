import { writeDay } from '@/core/format';
import { addDaysIso, type LocalDate } from '@/core/localDate';

/** The first day of the month that `day` lies in, or of the one `months` later. */
export function firstOfMonth(day: LocalDate, months: -1 | 0 | 1 = 0): LocalDate {
  const [year, month] = day.split('-').map(Number);
  return addDaysIso(`${year}-${month! + months}-1`, 0);
}

/** The days of a month in weeks from Monday to Sunday; null where a week's day belongs to another month. */
export function monthGrid(first: LocalDate): (LocalDate | null)[] {
  const weekday = atNoon(first).getDay();
  const cells: (LocalDate | null)[] = Array.from({ length: (weekday + 6) % 7 }, () => null);
  const month = first.slice(0, 8);
  for (let day = first; day.startsWith(month); day = addDaysIso(day, 1)) cells.push(day);
  while (cells.length % 7 > 0) cells.push(null);
  return cells;
}

/** "March 2025" */
export const monthTitle = (first: LocalDate): string => writeDay(first, { month: 'long', year: 'numeric' });

const atNoon = (day: LocalDate) => new Date(`${day}T12:00`);

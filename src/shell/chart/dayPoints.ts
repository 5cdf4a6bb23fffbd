import { shortDay } from '@/core/format';
import { mondayOf, type LocalDate } from '@/core/localDate';

import type { ChartPoint } from './geometry';

interface DayValue {
  date: LocalDate;
  value: number;
}

/** With more days than this a line is all zigzag, and nobody meets a single one with a finger. */
const MOST_DAYS = 120;

/** The points of a chart of days, oldest first. A long time is drawn in weeks, each with the mean of its days. */
export function dayPoints(days: readonly DayValue[]): ChartPoint[] {
  if (days.length <= MOST_DAYS) return days.map(({ date, value }) => ({ label: shortDay(date), value }));
  const weeks = new Map<LocalDate, number[]>();
  for (const { date, value } of days) {
    const monday = mondayOf(date);
    weeks.set(monday, [...(weeks.get(monday) ?? []), value]);
  }
  return [...weeks].map(([monday, values]) => ({
    label: shortDay(monday),
    name: `Week of ${shortDay(monday)}`,
    value: values.reduce((sum, value) => sum + value, 0) / values.length,
  }));
}

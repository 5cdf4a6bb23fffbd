import type { PlanDay } from '../planRecords';

export interface PlanWeek {
  number: number;
  /** In the plan's own order. */
  days: readonly PlanDay[];
}

/** From the first week to the last. */
export function weeksOf(days: readonly PlanDay[]): PlanWeek[] {
  const numbers = [...new Set(days.map(({ weekNumber }) => weekNumber))].sort((a, b) => a - b);
  return numbers.map((number) => ({ number, days: days.filter(({ weekNumber }) => weekNumber === number) }));
}

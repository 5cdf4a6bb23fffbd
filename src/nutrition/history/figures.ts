/*
 * Supplies the ranges and the summary figures of the intake history. Averages are taken over the
 * days passed in, not over the length of the range: 100 g and 103 g on two days give 101.5, shown
 * as "102g".
 */
import { roundHalfUp } from '@/core/numbers';

import type { NutritionGoal } from '../goalRecords';
import type { IntakeHistoryDay } from '../coachRecords';
import type { StatProps } from '../widgets/StatRow';

export const HISTORY_RANGES = [
  { days: 30, label: '30d' },
  { days: 90, label: '90d' },
  { days: 180, label: '6mo' },
  { days: 365, label: '1y' },
] as const;

/** Whole; 0 for nothing. */
export const avg = (values: readonly number[]): number =>
  values.length === 0 ? 0 : roundHalfUp(values.reduce((sum, value) => sum + value, 0) / values.length);

/** Days without meals don't count. */
export function historyStats(days: readonly IntakeHistoryDay[], goal: NutritionGoal | null): StatProps[] {
  const stats: StatProps[] = [
    { value: String(days.length), label: days.length === 1 ? 'day logged' : 'days logged' },
    { value: String(avg(days.map((day) => day.calories))), label: 'avg kcal' },
    { value: `${avg(days.map((day) => day.protein_g))}g`, label: 'avg protein' },
  ];
  // The target is left out when there is no goal or its calories are 0.
  return goal?.calories ? [...stats, { value: String(goal.calories), label: 'target' }] : stats;
}

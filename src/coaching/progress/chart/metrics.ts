/*
 * Decides by which measures an exercise's history can be charted, and reads and writes a single
 * figure of it. metricsOf picks one of a few fixed lists from the logs, and the metric chosen from
 * that list is then handed to the other functions, which take the field, the decimals or the unit
 * from it. The order within a list matters, since its first metric is what a screen shows until
 * another is picked.
 */
import { withDecimals } from '@/core/format';

import type { ProgressHistoryPoint } from '../../progressRecords';

export interface ProgressMetric {
  value: string;
  label: string;
  unit: string;
  field: 'estimated1rm' | 'maxWeightKg' | 'totalVolumeKg' | 'bestReps';
  decimals: 0 | 1;
}

const MAX_WEIGHT: ProgressMetric = {
  value: 'weight',
  label: 'Max Weight',
  unit: 'kg',
  field: 'maxWeightKg',
  decimals: 1,
};
const OF_WEIGHTS: readonly ProgressMetric[] = [
  { value: '1rm', label: 'Est. 1RM', unit: 'kg', field: 'estimated1rm', decimals: 1 },
  MAX_WEIGHT,
  { value: 'volume', label: 'Volume', unit: 'kg total', field: 'totalVolumeKg', decimals: 1 },
];
const OF_REPS: readonly ProgressMetric[] = [
  { value: 'reps', label: 'Reps', unit: 'reps', field: 'bestReps', decimals: 0 },
];
/**
 * Seconds sit in the same field as reps, so only label and unit differ from the list above.
 */
const OF_SECONDS: readonly ProgressMetric[] = [
  { value: 'time', label: 'Time', unit: 'sec', field: 'bestReps', decimals: 0 },
];

/**
 * What a history can be looked at by. One without any weight would be a line of zeros, and seconds times kilograms are
 * neither a volume nor a maximum.
 */
export function metricsOf(points: readonly ProgressHistoryPoint[]): readonly ProgressMetric[] {
  const hasWeights = points.some(({ maxWeightKg }) => maxWeightKg > 0);
  // The last point decides whether the exercise is timed. An empty history has no last point and
  // no weights, so it ends up with the reps.
  if (points.at(-1)?.isTimed) return hasWeights ? [...OF_SECONDS, MAX_WEIGHT] : OF_SECONDS;
  return hasWeights ? OF_WEIGHTS : OF_REPS;
}

export const getValue = (point: ProgressHistoryPoint, { field }: ProgressMetric): number => point[field];

export const writeValue = (value: number, { decimals }: ProgressMetric): string => withDecimals(value, decimals);

/**
 * Only an exact 1 is singular: 1 gives "rep", while 0 and 12 give "reps".
 */
export const unitFor = (value: number, { unit }: ProgressMetric): string =>
  unit === 'reps' && value === 1 ? 'rep' : unit;

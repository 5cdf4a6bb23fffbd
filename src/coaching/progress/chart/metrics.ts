import type { ProgressHistoryPoint } from '../../progressRecords';

export const METRICS = [
  { value: '1rm', label: 'Est. 1RM', unit: 'kg', field: 'estimated1rm' },
  { value: 'weight', label: 'Max Weight', unit: 'kg', field: 'maxWeightKg' },
  { value: 'volume', label: 'Volume', unit: 'kg total', field: 'totalVolumeKg' },
] as const;
export type ProgressMetric = (typeof METRICS)[number];

export const getValue = (point: ProgressHistoryPoint, { field }: ProgressMetric): number => point[field];

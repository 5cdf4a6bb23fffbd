import type { MetricField } from '../records';
import { readMetric } from './metricEdit';

test.each<[MetricField, string, number | null]>([
  ['sets', '0', null],
  ['sets', '100', 100],
  ['reps', '8.5', null],
  ['reps', '1,200', 1200],
  ['reps', '', null],
  ['weightKg', ' 12,5 ', 12.5],
  ['weightKg', '', 0],
  ['weightKg', '1,5,0', null],
  ['restSec', '3600', 3600],
  ['restSec', '3601', null],
])('%s typed as %p is %p', (field, typed, value) => expect(readMetric(field, typed).value).toBe(value));

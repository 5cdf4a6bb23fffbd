import { readNumber } from '@/shell/form/typedNumber';

import type { MetricField } from '../records';

export const METRIC_FIELDS = ['sets', 'reps', 'weightKg', 'restSec'] as const satisfies readonly MetricField[];

const NO_VALUE = '—';

/** A number as the panel writes it, with one decimal where it has any. */
export function formatWorkoutPlayerMetric(value: unknown): string {
  const number = Number(value ?? NaN);
  return Number.isFinite(number) ? String(Math.round(number * 10) / 10) : NO_VALUE;
}

/** Leaves out what is no number. */
export function averageWorkoutPlayerMetric(values: readonly unknown[], fallback = 0): number {
  const numbers = values.map(Number).filter(Number.isFinite);
  return numbers.length > 0 ? numbers.reduce((sum, number) => sum + number, 0) / numbers.length : fallback;
}

/** For a field in which the value is typed: it is empty while nothing is set. */
export function editableWorkoutMetric(value: unknown): string {
  const text = String(value ?? '');
  return text === '-' || text === '0' ? '' : text;
}

/** What an entry's text counts as. It may have been typed with a comma. */
export function numericWorkoutMetric(text: string, field: MetricField = 'weightKg'): number {
  const decimal = readNumber(text).value ?? 0;
  if (field === 'weightKg') return decimal;
  return readNumber(text, { whole: true }).value ?? Math.trunc(decimal);
}

/** Keypads and real keyboards offer more than a number is made of. */
export const onlyNumber = (typed: string): string => typed.replace(/[^\d.,]/g, '');

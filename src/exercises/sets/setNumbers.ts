import type { NumberKind } from '@/shell/form/typedNumber';

// What the fields for a set take, wherever one is planned or written down.

export const SETS: NumberKind = { whole: true, min: 1, max: 100 };
export const REPS: NumberKind = { whole: true, max: 10_000 };
export const WEIGHT_KG: NumberKind = { max: 2000, unit: 'kg' };
export const REST_S: NumberKind = { whole: true, max: 3600, unit: 's' };
export const WORK_S: NumberKind = { whole: true, max: 86_400, unit: 's' };

import type { MetricField } from '../records';

export interface Drafts {
  /** The panel's inline edit. */
  updateField(field: MetricField, text: string): void;
}

export function useDrafts(): Drafts {
  return { updateField() {} };
}

import type { Data } from '../../data';
import { defineTable } from '../../table';

export interface WeighIn {
  id: string;
  personId: number;
  /** The person's own day, "YYYY-MM-DD". There is one for each. */
  date: string;
  weightKg: number;
  /** Typed by hand: what a scale sends for that day, at every sync anew, doesn't replace it. */
  isTyped: boolean;
}

export const weighIns = defineTable<WeighIn>('weighIns', String);

/** Oldest first. */
export const weighInsOf = (data: Data, personId: number, since = '', until?: string): readonly Readonly<WeighIn>[] =>
  data.table(weighIns).between('personId', personId, 'date', since, until);

export function keepWeighIns(data: Data, personId: number, given: Omit<WeighIn, 'id' | 'personId'>[]): void {
  const table = data.table(weighIns);
  const known = new Map(weighInsOf(data, personId).map((one) => [one.date, one]));
  for (const one of given) {
    const before = known.get(one.date);
    if (before?.isTyped && !one.isTyped) continue;
    known.set(one.date, before ? table.update(before.id, one) : table.insert({ ...one, personId }));
  }
}

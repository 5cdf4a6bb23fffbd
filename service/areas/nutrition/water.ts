/*
 * Keeps a count of glasses per person and date. Reading and writing share one lookup, a range that
 * starts and ends on the same date, and a date without a row reads as 0.
 */
import type { Data } from '../../data';
import { defineTable } from '../../table';

/** One for each day on which somebody counted. */
interface WaterDay {
  id: string;
  personId: number;
  date: string;
  glasses: number;
}

const waterDays = defineTable<WaterDay>('waterDays', String);

const find = (data: Data, personId: number, date: string) =>
  data.table(waterDays).between('personId', personId, 'date', date, date)[0];

export const glassesOn = (data: Data, personId: number, date: string): number =>
  find(data, personId, date)?.glasses ?? 0;

export function setGlasses(data: Data, personId: number, date: string, glasses: number): void {
  // Looking first keeps a person to one row a date; find takes only the first match.
  const known = find(data, personId, date);
  if (known) data.table(waterDays).update(known.id, { glasses });
  else data.table(waterDays).insert({ personId, date, glasses });
}

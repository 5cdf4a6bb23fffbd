import type { Data } from '../../data';
import { defineTable } from '../../table';

/** What a watch has measured in the night that ended on a day. */
export interface Night {
  /** The person's own day, "YYYY-MM-DD". */
  date: string;
  hrvRmssdMs: number | null;
  restingHr: number | null;
  sleepMinutes: number | null;
}

export interface NightRow extends Night {
  id: string;
  personId: number;
}

export const nights = defineTable<NightRow>('nights', String);

/** Oldest first. */
export const nightsOf = (data: Data, personId: number, since = ''): readonly Readonly<NightRow>[] =>
  data.table(nights).between('personId', personId, 'date', since);

/** There is one for each day. A value that is missing this time doesn't take away what an earlier sync has brought. */
export function keepNights(data: Data, personId: number, given: readonly Night[]): void {
  const table = data.table(nights);
  const known = new Map(nightsOf(data, personId).map((night) => [night.date, night]));
  for (const night of given) {
    const measured = Object.fromEntries(Object.entries(night).filter(([, value]) => value !== null)) as Partial<Night>;
    if (Object.keys(measured).length === 1) continue;
    const before = known.get(night.date);
    known.set(night.date, before ? table.update(before.id, measured) : table.insert({ ...night, personId }));
  }
}

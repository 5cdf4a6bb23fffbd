import type { StoredTable } from './table';

export type Tables = Map<string, StoredTable>;

/**
 * What data of earlier versions need, the oldest first; whoever changes records in a way that a table's defaults can't
 * fill in adds a step at the end. Steps are never changed: they know the records as they were.
 */
export const steps: ((tables: Tables) => void)[] = [withoutWeeksAhead];

/** A phone with a wrong clock could end a week of the leagues before its time. */
function withoutWeeksAhead(tables: Tables): void {
  const seats = tables.get('leagueSeats');
  if (!seats) return;
  const today = new Date().toISOString().slice(0, 10);
  const rows = seats.rows as { id: string; week: string; result: unknown }[];
  seats.rows = rows
    .filter(({ week }) => week <= today)
    .map((seat) => (daysAfter(seat.week, 7) <= today ? seat : { ...seat, result: null }));
}

const daysAfter = (day: string, days: number) =>
  new Date(Date.parse(day) + days * 24 * 60 * 60 * 1000).toISOString().slice(0, 10);

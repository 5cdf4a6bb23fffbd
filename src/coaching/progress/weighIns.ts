import type { LocalDate } from '@/core/localDate';

import type { WeightProgress } from '../progressRecords';

type WeighIn = WeightProgress['entries'][number];

/** There is one a day. */
export function withWeighIn(weight: WeightProgress | null, weighIn: WeighIn): WeightProgress {
  const { entries, ...trend } = weight ?? { entries: [], trendWeightKg: null, weeklyChangeKg: null };
  const others = entries.filter(({ date }) => date !== weighIn.date);
  return { ...trend, entries: [...others, weighIn].sort((a, b) => a.date.localeCompare(b.date)) };
}

const daysBetween = (a: LocalDate, b: LocalDate) => Math.abs(Date.parse(a) - Date.parse(b)) / 86_400_000;

/** Bodies seldom change by more, as a share of their weight: from one day to the next, and with each further day. */
const USUAL = { change: 0.05, changePerDay: 0.0015 };
/** One of them may be the wrong one. */
const COMPARED = 3;

/**
 * For a weight that is more likely a slip of the finger, since it is far from all that were taken around its day: the
 * nearest of those. Null for any other.
 */
export function contradictionTo({ date, weightKg }: WeighIn, entries: readonly WeighIn[]): WeighIn | null {
  const near = entries
    .filter((entry) => entry.date !== date)
    .sort((a, b) => daysBetween(a.date, date) - daysBetween(b.date, date))
    .slice(0, COMPARED);
  const isFar = (entry: WeighIn) =>
    Math.abs(weightKg / entry.weightKg - 1) > USUAL.change + USUAL.changePerDay * daysBetween(entry.date, date);
  return near.every(isFar) ? (near[0] ?? null) : null;
}

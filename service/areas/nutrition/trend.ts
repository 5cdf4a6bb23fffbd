import { addDays, daysBetween } from '../../clock';

export interface Weight {
  date: string;
  weightKg: number;
}

const TREND_DAYS = 28;
/** Over fewer days, a change is water. So long it also holds without another look at the scale. */
const TWO_WEEKS = 14;

const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;
export const toHundredth = (value: number) => Math.round(value * 100) / 100;

/** The straight line that fits the weights best. Takes them oldest first, and at least one. */
export function straightLine(weights: readonly Weight[]) {
  const latest = weights.at(-1)!;
  const days = weights.map(({ date }) => daysBetween(latest.date, date));
  const [meanDay, meanKg] = [mean(days), mean(weights.map(({ weightKg }) => weightKg))];
  /** How far the days lie apart: the more, the less a single weight can turn the line. */
  const spread = days.reduce((sum, day) => sum + (day - meanDay) ** 2, 0);
  const slope = weights.reduce((sum, { weightKg }, index) => sum + (days[index]! - meanDay) * weightKg, 0) / spread;
  const kgPerDay = spread === 0 ? 0 : slope;
  return { meanKg, latestKg: meanKg - meanDay * kgPerDay, kgPerDay, spread, days: -days[0]! };
}

/** How steep several stretches are, if all are equally steep, wherever each of them begins. */
export function commonSlope(stretches: readonly (readonly Weight[])[]) {
  const lines = stretches.filter(({ length }) => length > 0).map(straightLine);
  const spread = lines.reduce((sum, line) => sum + line.spread, 0);
  const kgPerDay = lines.reduce((sum, line) => sum + line.kgPerDay * line.spread, 0) / (spread || 1);
  return { kgPerDay, spread };
}

export interface WeightTrend {
  trendWeightKg: number;
  /** Null where too little is known, or nothing of late. */
  weeklyChangeKg: number | null;
}

/** Whether the last look at the scale still tells what somebody weighs. */
export const isWeighed = (weights: readonly Weight[], today: string): boolean =>
  weights.length > 0 && daysBetween(weights.at(-1)!.date, today) <= TWO_WEEKS;

/**
 * Where somebody's weight stands and goes without the ups and downs of single days, by the last four weeks in which they
 * looked. Takes the weights oldest first.
 */
export function weightTrend(weights: readonly Weight[], today: string): WeightTrend | null {
  const latest = weights.at(-1);
  if (!latest) return null;
  const since = addDays(latest.date, -TREND_DAYS);
  const line = straightLine(weights.filter(({ date }) => date > since));
  if (line.days < TWO_WEEKS) return { trendWeightKg: toHundredth(line.meanKg), weeklyChangeKg: null };
  const weeklyChangeKg = isWeighed(weights, today) ? toHundredth(7 * line.kgPerDay) : null;
  return { trendWeightKg: toHundredth(line.latestKg), weeklyChangeKg };
}

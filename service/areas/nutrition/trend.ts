import { addDays, daysBetween } from '../../clock';

interface Weight {
  date: string;
  weightKg: number;
}

const TREND_DAYS = 28;
/** Over fewer days, a change is water. */
const LEAST_DAYS = 7;

const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;
const toHundredth = (value: number) => Math.round(value * 100) / 100;

/**
 * Where somebody's weight stands and goes without the ups and downs of single days: the straight line that fits the
 * last four weeks best. Takes the weights oldest first.
 */
export function weightTrend(
  weights: readonly Weight[],
): { trendWeightKg: number; weeklyChangeKg: number | null } | null {
  const latest = weights.at(-1);
  if (!latest) return null;
  const recent = weights.filter(({ date }) => date > addDays(latest.date, -TREND_DAYS));
  const days = recent.map(({ date }) => daysBetween(latest.date, date));
  const [meanDay, meanKg] = [mean(days), mean(recent.map(({ weightKg }) => weightKg))];
  if (-days[0]! < LEAST_DAYS) return { trendWeightKg: toHundredth(meanKg), weeklyChangeKg: null };
  const spread = days.reduce((sum, day) => sum + (day - meanDay) ** 2, 0);
  const kgPerDay = recent.reduce((sum, { weightKg }, index) => sum + (days[index]! - meanDay) * weightKg, 0) / spread;
  return { trendWeightKg: toHundredth(meanKg - meanDay * kgPerDay), weeklyChangeKg: toHundredth(7 * kgPerDay) };
}

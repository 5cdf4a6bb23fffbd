import { addDays } from '../../clock';
import type { Programme } from './goals';
import type { Macros } from './nutrients';
import type { WeightTrend } from './trend';

/** Nobody plans further ahead, and no trend holds so long. */
const MOST_WEEKS = 104;

/** Who wants to stay as they are may move by so much a week. */
const STEADY_KG = 0.15;

/** When the trend arrives at the target weight, and whether it keeps the planned pace. Null where it can't be told. */
export function forecast(
  trend: WeightTrend | null,
  { rateKgPerWeek: rate, targetWeightKg: target }: Pick<Programme, 'rateKgPerWeek'> & { targetWeightKg: number | null },
  today: string,
): { projectedDate: string | null; onPace: boolean | null } {
  const change = trend?.weeklyChangeKg ?? null;
  if (!trend || change === null) return { projectedDate: null, onPace: null };
  const weeks = target !== null && change !== 0 ? (target - trend.trendWeightKg) / change : -1;
  return {
    projectedDate: weeks > 0 && weeks <= MOST_WEEKS ? addDays(today, Math.ceil(weeks * 7)) : null,
    onPace: rate === null ? null : Math.abs(change - rate) <= (Math.abs(rate) / 2 || STEADY_KG),
  };
}

/** So far from its target, a day still counts as on it. */
const isOnTarget = (eaten: number, target: number) => Math.abs(eaten - target) <= Math.max(100, target * 0.1);

interface ReviewedDay extends Macros {
  target: Macros;
}

/** How the days that somebody wrote down went. */
export function reviewDays(days: readonly ReviewedDay[]) {
  if (days.length === 0) {
    return { daysLogged: 0, avgCalories: null, avgProteinG: null, proteinPct: null, onTargetDays: 0 };
  }
  const average = (valueOf: (day: ReviewedDay) => number) =>
    days.reduce((sum, day) => sum + valueOf(day), 0) / days.length;
  const avgProteinG = average(({ proteinG }) => proteinG);
  const wantedProteinG = average(({ target }) => target.proteinG);
  return {
    daysLogged: days.length,
    avgCalories: Math.round(average(({ calories }) => calories)),
    avgProteinG: Math.round(avgProteinG),
    proteinPct: wantedProteinG > 0 ? Math.round((100 * avgProteinG) / wantedProteinG) : null,
    onTargetDays: days.filter(({ calories, target }) => isOnTarget(calories, target.calories)).length,
  };
}

import type { Standing } from '../../../src/core/contract/goals';
import { addDays } from '../../clock';
import type { Goal, Programme } from './goals';
import { breaksOf, stretchesOf } from './stretches';
import { LEAST_CALORIES } from './targets';
import { commonSlope, isWeighed, toHundredth, weightTrend, type Weight, type WeightTrend } from './trend';

export type Aim = Pick<Goal & Programme, 'calories' | 'pacedSince' | 'rateKgPerWeek' | 'targetWeightKg'>;

/** Nobody plans further ahead, and no trend holds so long. */
const MOST_WEEKS = 104;
/** A pace is that of six weeks: with their cycle, many people go up and down in each four. */
export const PACE_DAYS = 42;
/** How far the looks at the scale lie apart in two weeks of daily ones. Fewer tell of water. */
const LEAST_SPREAD = 227;
/** By so much a week a body goes up and down by itself. */
const STEADY_KG = 0.25;
/** So close to the target, whoever stays there has arrived: the scale shows as much from one day to the next. */
const NEAR_KG = 0.5;

/** How many kilograms there are still to go, below 0 for who is past the target. Null for who isn't on the way to one. */
function kgToGo({ trendWeightKg }: WeightTrend, { rateKgPerWeek, targetWeightKg }: Aim): number | null {
  return rateKgPerWeek && targetWeightKg !== null ? (targetWeightKg - trendWeightKg) * Math.sign(rateKgPerWeek) : null;
}

/** Less than half of the planned pace, or the wrong way. */
const isSlow = (change: number, rate: number) => change / rate < 0.5;

export function hasArrived(trend: WeightTrend, aim: Aim): boolean {
  const left = kgToGo(trend, aim);
  if (left === null) return false;
  const { weeklyChangeKg: change } = trend;
  return left <= 0 || (left <= NEAR_KG && change !== null && isSlow(change, aim.rateKgPerWeek!));
}

/**
 * What they gain a week at the pace that they chose. The water of its first days and of a holiday doesn't count. Null where
 * too little is known.
 */
function paceOf(weights: readonly Weight[], { pacedSince }: Aim, mealDays: readonly string[], today: string) {
  if (!isWeighed(weights, today)) return null;
  const since = [addDays(weights.at(-1)!.date, -PACE_DAYS), pacedSince ?? ''].sort()[1]!;
  const recent = weights.filter(({ date }) => date > since);
  const breaks = breaksOf(pacedSince === null ? [] : [pacedSince], mealDays);
  const { kgPerDay, spread } = commonSlope(stretchesOf(recent, breaks));
  return spread < LEAST_SPREAD ? null : toHundredth(7 * kgPerDay);
}

function standingOf(trend: WeightTrend, change: number | null, aim: Aim): Standing {
  const { calories, rateKgPerWeek: rate } = aim;
  if (rate === null) return 'unknown';
  if (hasArrived(trend, aim)) return 'arrived';
  if (change === null) return 'unknown';
  if (rate === 0) return Math.abs(change) <= STEADY_KG ? 'on_pace' : 'behind';
  // Some could only lose so fast by eating less than the coach lets anybody.
  if (isSlow(change, rate)) return calories === LEAST_CALORIES && change < 0 ? 'on_pace' : 'behind';
  const tooMuch = Math.max(Math.abs(rate) / 2, STEADY_KG);
  return Math.abs(change - rate) > tooMuch ? 'ahead' : 'on_pace';
}

export interface Outlook {
  standing: Standing;
  /** Whether they do as planned, or better. Null where it can't be told. */
  onPace: boolean | null;
  /** What they gain a week. */
  paceKg: number | null;
  /** When they reach the target weight at this pace. */
  projectedDate: string | null;
}

/** Where somebody stands, for whoever speaks of it. Takes the weights and the days with meals oldest first. */
export function outlookOf(
  weights: readonly Weight[],
  aim: Aim,
  today: string,
  mealDays: readonly string[] = [],
): Outlook {
  const trend = weightTrend(weights, today);
  const paceKg = paceOf(weights, aim, mealDays, today);
  const standing = trend && isWeighed(weights, today) ? standingOf(trend, paceKg, aim) : 'unknown';
  const onPace = standing === 'unknown' ? null : standing !== 'behind';
  if (!trend || !paceKg || standing === 'unknown' || standing === 'arrived') {
    return { standing, onPace, paceKg, projectedDate: null };
  }
  const left = kgToGo(trend, aim);
  const weeks = left === null ? -1 : left / (paceKg * Math.sign(aim.rateKgPerWeek!));
  const isInSight = weeks > 0 && weeks <= MOST_WEEKS;
  return { standing, onPace, paceKg, projectedDate: isInSight ? addDays(today, Math.ceil(weeks * 7)) : null };
}

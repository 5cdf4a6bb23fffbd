import type { Standing } from '../../../src/core/contract/goals';
import { addDays, daysBetween } from '../../clock';
import type { Goal, Programme } from './goals';
import { LEAST_CALORIES } from './targets';
import { isWeighed, weightTrend, type Weight, type WeightTrend } from './trend';

export type Aim = Pick<Goal & Programme, 'calories' | 'pacedSince' | 'rateKgPerWeek' | 'targetWeightKg'>;

/** Nobody plans further ahead, and no trend holds so long. */
const MOST_WEEKS = 104;
/** Earlier the trend still tells of the weeks before, and a diet's first kilograms are water. */
const JUDGED_AFTER_DAYS = 21;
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

function standingOf(weights: readonly Weight[], trend: WeightTrend | null, aim: Aim, today: string): Standing {
  const { calories, pacedSince, rateKgPerWeek: rate } = aim;
  if (!trend || rate === null || !isWeighed(weights, today)) return 'unknown';
  if (hasArrived(trend, aim)) return 'arrived';
  const { weeklyChangeKg: change } = trend;
  const isNew = pacedSince !== null && daysBetween(pacedSince, today) < JUDGED_AFTER_DAYS;
  if (change === null || isNew) return 'unknown';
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
  /** When the trend reaches the target weight. */
  projectedDate: string | null;
}

/** Where somebody stands, for whoever speaks of it. Takes the weights oldest first. */
export function outlookOf(weights: readonly Weight[], aim: Aim, today: string): Outlook {
  const trend = weightTrend(weights, today);
  const standing = standingOf(weights, trend, aim, today);
  const onPace = standing === 'unknown' ? null : standing !== 'behind';
  if (!trend?.weeklyChangeKg || standing === 'unknown' || standing === 'arrived') {
    return { standing, onPace, projectedDate: null };
  }
  const left = kgToGo(trend, aim);
  const weeks = left === null ? -1 : left / (trend.weeklyChangeKg * Math.sign(aim.rateKgPerWeek!));
  const isInSight = weeks > 0 && weeks <= MOST_WEEKS;
  return { standing, onPace, projectedDate: isInSight ? addDays(today, Math.ceil(weeks * 7)) : null };
}

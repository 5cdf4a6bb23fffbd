import type { Standing } from '@/core/contract/goals';
import { decimal, kilograms, longDate } from '@/core/format';

import type { BodyWeight } from '../summary';

const WHERE: Record<Standing, string> = {
  arrived: 'goal reached',
  ahead: 'faster than planned',
  on_pace: 'on pace',
  behind: 'behind pace',
  unknown: '',
};

/** The way from where the goal was set to the goal, and how much of it is done. Null without one. */
export function wayToGoal({ startWeightKg, targetWeightKg, trendWeightKg, etaDate, standing }: BodyWeight) {
  if (startWeightKg === null || targetWeightKg === null || trendWeightKg === null) return null;
  const way = startWeightKg - targetWeightKg;
  if (Math.abs(way) < 0.01) return null;
  const weights = `${decimal(startWeightKg, 2)} → ${kilograms(targetWeightKg)}`;
  return {
    done: (startWeightKg - trendWeightKg) / way,
    text: [weights, etaDate && `arriving ~${longDate(etaDate)}`, WHERE[standing]].filter(Boolean).join('  ·  '),
  };
}

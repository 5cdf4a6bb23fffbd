/*
 * Builds a one-line summary of the coaching from direction, pace, trend weight and weekly change,
 * leaving out the last two where they are null.
 */
import { withDecimals } from '@/core/format';

import type { NutritionCoaching } from '../coachRecords';

/**
 * Other goal types have no entry here and get a dash.
 */
const DIRECTIONS: Readonly<Record<string, string>> = { lose: '↓', gain: '↑' };

/** What the coach works on: "↓ 0.5 kg/wk  ·  trend 82.4 ↘". */
export function coachLine(coaching: NutritionCoaching): string {
  const { goal_type, rate_kg_per_week: rate, trend_weight_kg: trend, weekly_change_kg: change } = coaching;
  // Whoever has arrived only keeps the weight.
  const hasWay = coaching.standing !== 'arrived';
  // The arrow already tells the direction, so -0.5 reads "0.5 kg/wk"; a rate of 0 or null reads
  // "maintaining".
  const pace = hasWay && rate ? `${Math.abs(rate)} kg/wk` : 'maintaining';
  const weight = trend === null ? '' : `  ·  trend ${withDecimals(trend, 1)}`;
  const mark = change === null ? '' : change < 0 ? ' ↘' : change > 0 ? ' ↗' : ' →';
  return `${(hasWay && DIRECTIONS[goal_type]) || '—'} ${pace}${weight}${mark}`;
}

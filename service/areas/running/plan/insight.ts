import { addDays } from '../../../clock';
import type { PaceBand, PlanRun } from './fitness';

export interface PaceInsight {
  status: 'ahead' | 'on_point' | 'behind';
  sampleSize: number;
  medianDeviationSPerKm: number;
  suggestedAdjustSPerKm: number;
}

/** By how many seconds a kilometre a run missed its band; 0 inside it, negative when it was faster. */
export const deviationFrom = ([fast, slow]: PaceBand, paceSPerKm: number): number =>
  paceSPerKm < fast ? paceSPerKm - fast : Math.max(0, paceSPerKm - slow);

const FEWEST_RUNS = 4;
const MOST_RUNS = 8;
const WORTH_SAYING_S = 5;
const LARGEST_ADJUST_S = 10;

/** What the last planned runs say about their targets, newest last; null while there are too few. */
export function paceInsight(deviations: number[]): PaceInsight | null {
  const recent = deviations.slice(-MOST_RUNS).sort((a, b) => a - b);
  if (recent.length < FEWEST_RUNS) return null;
  const half = recent.length / 2;
  const median = Math.round((recent[Math.ceil(half) - 1]! + recent[Math.floor(half)]!) / 2);
  const isOff = Math.abs(median) >= WORTH_SAYING_S;
  return {
    status: !isOff ? 'on_point' : median < 0 ? 'ahead' : 'behind',
    sampleSize: recent.length,
    medianDeviationSPerKm: median,
    // Half of it: the other half comes with the fitness that these runs show.
    suggestedAdjustSPerKm: isOff ? Math.max(-LARGEST_ADJUST_S, Math.min(LARGEST_ADJUST_S, Math.round(median / 2))) : 0,
  };
}

/** Of a hard run only the whole is known, and its target is another one than that of its fast part. */
export function paceNote(runType: string, target: PaceBand, paceSPerKm: number): string {
  const deviation = Math.round(deviationFrom(target, paceSPerKm));
  const isMixed = runType === 'tempo' || runType === 'interval';
  if (deviation === 0) return isMixed ? 'Right on pace, with the easy parts counted.' : 'Right on pace.';
  if (deviation > 0) return `${deviation} s/km slower than planned. It counts all the same.`;
  const isEasy = runType === 'easy' || runType === 'long';
  return `${-deviation} s/km faster than planned. ${isEasy ? 'Easy runs do more when they stay easy.' : 'Strong!'}`;
}

const EASY_SHARE_OF_MAX_HR = 0.8;

/** Most easy runs of the last two weeks were run at a heart rate that isn't easy. */
export function hasHotEasyRuns(runs: readonly PlanRun[], today: string, maxHr: number): boolean {
  const since = addDays(today, -14);
  const rates = runs.flatMap(({ avgHr, date, runType }) =>
    avgHr !== null && runType === 'easy' && date > since && date <= today ? avgHr : [],
  );
  const hot = rates.filter((rate) => rate > EASY_SHARE_OF_MAX_HR * maxHr);
  return rates.length >= 3 && hot.length > rates.length / 2;
}

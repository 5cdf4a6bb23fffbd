import { kilometres } from '@/core/format';
import { twoDigits } from '@/core/numbers';

import type { RunStep } from '../plan';

/** "10 min" or "1:30 min" */
export function fmtMin(seconds: number): string {
  const rest = seconds % 60;
  const minutes = Math.floor(seconds / 60);
  return rest === 0 ? `${minutes} min` : `${minutes}:${twoDigits(rest)} min`;
}

/** How much of it there is to run; empty when the step doesn't say. */
export function stepAmount({ reps, distanceM, durationS }: RunStep): string {
  if (reps && distanceM) return `${kilometres(reps * distanceM, 1)} total`;
  if (reps && durationS) return `${reps} × ${fmtMin(durationS)}`;
  if (distanceM) return distanceM >= 1000 ? kilometres(distanceM, 1) : `${distanceM} m`;
  return durationS ? fmtMin(durationS) : '';
}

/** What is done between the repetitions; null without any. */
export function recoveryBetween({ reps, restS, distanceM }: RunStep): string | null {
  if (!reps || !restS) return null;
  return `${restS >= 60 ? fmtMin(restS) : `${restS}s`} ${distanceM ? 'jog' : 'walk'} recovery between reps`;
}

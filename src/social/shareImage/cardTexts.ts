/*
 * Turns a shared run into the texts of its card: tag, headline, goal and stats. The functions are
 * independent of each other, but agree on one rule: a race has its time as the headline, and any
 * other run its distance.
 */
import { formatDuration } from '@/core/format';

import { formatPaceCompact, kilometresBare } from '@/running/format';
import type { SharedRun } from './records';

type Run = SharedRun;

export function tagOf({ runType, environment }: Pick<Run, 'runType' | 'environment'>): string {
  const kind = runType === 'race' ? '🏁 RACE DAY' : (runType ?? '').toUpperCase();
  return environment === 'treadmill' ? `${kind} · INDOOR` : kind;
}

/** The one figure of the card. A race is about its time. */
export function headlineOf({ runType, distanceKm, durationS }: Run): { figure: string; label: string } {
  // The formatter takes metres, so 10 km goes in as 10000 and comes out as "10.00".
  const distance = kilometresBare(distanceKm * 1000);
  return runType === 'race'
    ? { figure: formatDuration(durationS), label: `${distance} KM FINISH` }
    : { figure: distance, label: 'KILOMETERS' };
}

export function goalOf({ runType, raceDeltaS, raceTargetTimeS }: Run): { text: string; isReached: boolean } | null {
  // `== null` also catches undefined but lets 0 pass, since a delta of 0 is a real result.
  if (runType !== 'race' || raceDeltaS == null || raceTargetTimeS == null) return null;
  // Negative means faster than the target: -95 becomes "1:35 under goal". Hitting it exactly
  // counts as reached.
  const isReached = raceDeltaS <= 0;
  return { text: `${formatDuration(Math.abs(raceDeltaS))} ${isReached ? 'under' : 'over'} goal`, isReached };
}

export function statsOf({ runType, durationS, paceSPerKm, avgHr, elevationGainM }: Run) {
  // Entries that don't apply become `false`. `!!` matters for the heart rate: a bare 0 or null
  // would get past the filter below.
  const stats = [
    runType !== 'race' && { label: 'TIME', value: formatDuration(durationS) },
    { label: '/KM', value: formatPaceCompact(paceSPerKm) },
    !!avgHr && { label: 'BPM', value: String(Math.round(avgHr)) },
    elevationGainM > 0 && { label: 'M ELEV', value: String(Math.round(elevationGainM)) },
  ];
  return stats.filter((stat) => stat !== false);
}

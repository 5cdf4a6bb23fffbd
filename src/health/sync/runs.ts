/*
 * Reads the phone's exercise sessions of a number of days and turns them into runs with their
 * totals. `fetchRecentRuns` reads the sessions, falls back to a shorter span if that fails,
 * removes overlapping duplicates and passes the rest one by one to `toRun`. That asks for each
 * total over the session's own time span and yields an empty list for what isn't a run or walk
 * worth keeping.
 */
import type { HealthConnect } from '@/native/healthConnect/types';

import {
  between,
  dayIn,
  daysBefore,
  FREE_DAYS,
  grantedRecordTypes,
  HISTORY,
  isProofOfHistory,
  log,
  readRecords,
  startPlatform,
} from './platform';
import type { HealthRun } from './records';
import { dedupeOverlappingSessions, durationMs, idOf, kindOf, TREADMILL, type ExerciseSession } from './sessions';

const SHORTEST_S = 60;
const SHORTEST_M = 100;

async function toRun(platform: HealthConnect, session: ExerciseSession): Promise<HealthRun[]> {
  const kind = kindOf(session);
  const durationS = Math.round(durationMs(session) / 1000);
  // Written as a negation so that NaN, from times that can't be parsed, is turned away too. The
  // limit applies after rounding: 59.6 s count as 60.
  if (!kind || !(durationS >= SHORTEST_S)) return [];

  const timeRangeFilter = between(new Date(session.startTime), new Date(session.endTime));
  /** In whole numbers; 0 when the platform has none. */
  const total = async (ask: () => Promise<number | undefined>) => {
    try {
      return Math.round((await ask()) ?? 0) || 0;
    } catch {
      // A total that can't be read, perhaps for want of permission, costs only that figure and not
      // the run.
      return 0;
    }
  };
  // Comes before the other totals, so a session that is too short costs no further queries. A
  // failed read gives 0 and drops the session as well.
  const distanceM = await total(
    async () => (await platform.aggregateRecord({ recordType: 'Distance', timeRangeFilter })).DISTANCE?.inMeters,
  );
  if (distanceM < SHORTEST_M) return [];
  const avgHr = await total(
    async () => (await platform.aggregateRecord({ recordType: 'HeartRate', timeRangeFilter })).BPM_AVG,
  );
  const elevationGainM = await total(
    async () =>
      (await platform.aggregateRecord({ recordType: 'ElevationGained', timeRangeFilter })).ELEVATION_GAINED_TOTAL
        ?.inMeters,
  );
  const steps = await total(
    async () => (await platform.aggregateRecord({ recordType: 'Steps', timeRangeFilter })).COUNT_TOTAL,
  );
  // Zero heart rate or steps mean that nothing was measured and become null; zero elevation gain
  // stays 0.
  return [
    {
      externalId: idOf(session),
      date: dayIn(session.startZoneOffset, session.startTime),
      distanceM,
      durationS,
      avgHr: avgHr || null,
      elevationGainM,
      steps: steps || null,
      runType: kind === 'walk' ? 'walk' : null,
      environment: session.exerciseType === TREADMILL ? 'treadmill' : null,
    },
  ];
}

/**
 * Runs and walks of the last days. `fullHistory` is false when the platform may have kept older ones back. Rejects when
 * they can't be read.
 */
export async function fetchRecentRuns(days: number): Promise<{ runs: HealthRun[]; fullHistory: boolean }> {
  const platform = await startPlatform();
  const now = new Date();
  // Both attempts end at the same `now`.
  const readDays = (count: number) => readRecords(platform, 'ExerciseSession', daysBefore(now, count), now);

  let recorded: ExerciseSession[];
  let fullHistory = false;
  try {
    recorded = await readDays(days);
    // The cheapest proof goes first: a span within the free days can't have been cut, then the
    // granted permission counts, then a session that is old enough.
    fullHistory =
      days <= FREE_DAYS ||
      (await grantedRecordTypes(platform)).has(HISTORY) ||
      recorded.some(({ startTime }) => isProofOfHistory(startTime, now));
  } catch {
    // Asking for 365 days now reads 30. `fullHistory` stays false, and a second failure rejects.
    recorded = await readDays(Math.min(days, FREE_DAYS));
  }

  const sessions = dedupeOverlappingSessions(recorded);
  const runs: HealthRun[] = [];
  for (const session of sessions) runs.push(...(await toRun(platform, session)));
  log(`sessions=${sessions.length} runs=${runs.length} fullHistory=${fullHistory}`);
  return { runs, fullHistory };
}

/*
 * Finds the recorded way of one run and returns it as a thinned line with a time for each full
 * kilometre. `fetchRouteForRun` starts the platform, looks for the session again, takes its points
 * or asks the person for them, and derives both results from the same points. Failures end there
 * as an empty route, so callers get no rejection. A failed search alone doesn't end the attempt:
 * the route is then requested by the id the caller gave.
 */
import { addDaysIso } from '@/core/localDate';
import type { HealthConnect, RoutePointInTime } from '@/native/healthConnect/types';
import type { RoutePoint } from '@/core/route';
import { haversineM } from '@/core/route';

import { TimeLimitError, withTimeLimit } from '../timeLimit';
import { between, dayIn, log, messageOf, readRecords, startPlatform } from './platform';
import type { HealthRoute } from './records';
import { durationMs, idOf, kindOf, routeStateOf, type ExerciseSession } from './sessions';

const NO_ROUTE: HealthRoute = { route: [], splits: [] };
const MAX_POINTS = 300;
const MAX_SPLITS = 600;
/** The person has to agree, and may have put the phone away. */
const CONSENT_MS = 90_000;
/** A session that differs by more is another run. */
const TOLERANCE = 0.1;

/**
 * `Number.isFinite` also turns away NaN and missing values, which the comparisons alone would not
 * explain.
 */
const isPlace = ({ latitude, longitude }: RoutePointInTime) =>
  Number.isFinite(latitude) && Number.isFinite(longitude) && Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180;

/**
 * Five decimals are about a metre of latitude.
 */
const rounded = (degrees: number) => Math.round(degrees * 1e5) / 1e5;

export function downsampleRoute(points: readonly RoutePointInTime[]): RoutePoint[] {
  const places = points.filter(isPlace);
  if (places.length < 2) return [];
  // Rounding up is what keeps the limit: 300 places give a step of 1 and all stay, 301 give a step
  // of 2 and 151 stay.
  const step = Math.ceil(places.length / MAX_POINTS);
  return places
    .filter((_, index) => index % step === 0)
    .map(({ latitude, longitude }) => [rounded(latitude), rounded(longitude)]);
}

/** Seconds for each full kilometre; none when they can't be true. */
export function splitsFromRoutePoints(points: readonly RoutePointInTime[]): number[] {
  // Unreadable times have to go before the sort, since comparing with NaN gives no order.
  const passed = points
    .filter((point) => isPlace(point) && Number.isFinite(Date.parse(point.time)))
    .map(({ latitude, longitude, time }) => ({ latitude, longitude, seconds: Date.parse(time) / 1000 }))
    .sort((one, other) => one.seconds - other.seconds);
  const splits: number[] = [];
  let metres = 0;
  let lastCrossing = passed[0]?.seconds ?? 0;
  for (const [index, to] of passed.entries()) {
    const from = passed[index - 1];
    const step = from ? haversineM(from.latitude, from.longitude, to.latitude, to.longitude) : 0;
    // The first point has nothing before it, and a step of 0 would divide by zero below. Time
    // spent standing still isn't lost: `lastCrossing` stays where it was, so the pause counts
    // towards the kilometre in progress.
    if (!from || !(step > 0)) continue;
    // One step may pass several kilometre marks, and each gets its own crossing.
    for (let next = (splits.length + 1) * 1000; next <= metres + step; next += 1000) {
      // Assumes an even pace between the two points: from 0 m at 0 s to 1500 m at 450 s, the mark
      // at 1000 m is passed at 450 * 1000 / 1500 = 300 s.
      const crossing = from.seconds + ((to.seconds - from.seconds) * (next - metres)) / step;
      splits.push(crossing - lastCrossing);
      lastCrossing = crossing;
      // Ends the loop early when a leap between two points would produce hundreds of kilometres.
      if (splits.length > MAX_SPLITS) return [];
    }
    metres += step;
  }
  // A single split faster than 2 minutes or slower than 30 discards them all. Rounding comes last,
  // so the limits apply to the exact times and rounding errors don't add up.
  return splits.every((seconds) => seconds >= 120 && seconds <= 1800) ? splits.map(Math.round) : [];
}

interface WantedRun {
  externalId: string | null;
  day: string;
  distanceM: number | null;
  durationS: number | null;
}

/** How far apart two measures are, as a part of the second. */
const gap = (one: number, other: number) => Math.abs(one - other) / other;

/** The record of that run; where its id has changed, the one of that day that is as long. */
async function findSession(
  platform: HealthConnect,
  { externalId, day, distanceM, durationS }: WantedRun,
): Promise<ExerciseSession | undefined> {
  // Who has travelled since may find it on a neighbouring day.
  const noonOf = (date: string) => new Date(`${date}T12:00:00`);
  // By the phone's clock this leaves 36 hours on either side of the day, more than the 26 hours
  // that time zones can lie apart.
  const recorded = await readRecords(
    platform,
    'ExerciseSession',
    noonOf(addDaysIso(day, -2)),
    noonOf(addDaysIso(day, 2)),
  );
  const sessions = recorded.filter(kindOf);
  // The id decides alone, whatever the day or length.
  const sameRecord = sessions.find((session) => idOf(session) === externalId);
  if (sameRecord) return sameRecord;

  let best: { session: ExerciseSession; difference: number } | undefined;
  for (const session of sessions.filter(
    ({ startTime, startZoneOffset }) => dayIn(startZoneOffset, startTime) === day,
  )) {
    const timeRangeFilter = between(new Date(session.startTime), new Date(session.endTime));
    // A distance that can't be read is no failure here; the duration is compared instead.
    const metres = await platform
      .aggregateRecord({ recordType: 'Distance', timeRangeFilter })
      .then(({ DISTANCE }) => DISTANCE?.inMeters)
      .catch(() => undefined);
    // Distance goes first when both sides have one: 5200 m against 5000 m is 0.04. With neither
    // distance nor duration to compare, Infinity keeps the session from matching.
    const difference =
      metres && distanceM ? gap(metres, distanceM) : durationS ? gap(durationMs(session) / 1000, durationS) : Infinity;
    // The first candidate has to be under the tolerance, each later one strictly closer than the
    // best so far.
    if (difference < (best?.difference ?? TOLERANCE)) best = { session, difference };
  }
  return best?.session;
}

async function askForRoute(platform: HealthConnect, recordId: string): Promise<readonly RoutePointInTime[]> {
  try {
    return await withTimeLimit(CONSENT_MS, platform.requestExerciseRoute(recordId));
  } catch (error) {
    // Only running out of time becomes an empty way here; other errors go on to
    // `fetchRouteForRun`.
    if (!(error instanceof TimeLimitError)) throw error;
    log('route consent timed out — sharing without the map');
    return [];
  }
}

async function findPoints(platform: HealthConnect, run: WantedRun | null, externalId: string | null) {
  let session: ExerciseSession | undefined;
  try {
    session = run ? await findSession(platform, run) : undefined;
    if (run && !session) log('no matching session in re-read window');
  } catch (error) {
    // `session` stays undefined, so the code below goes on to ask with `externalId`.
    log('recent re-read failed (old run / no history perm):', messageOf(error));
  }
  const state = session && routeStateOf(session);
  if (session) log(`route match id=${idOf(session)} type=${state} start=${session.startTime}`);
  if (session && state === 'DATA') return session.exerciseRoute?.route ?? [];
  if (state === 'NO_DATA') {
    log('run has no stored route');
    return [];
  }
  // A session matched by its length may have another id than the one the caller knows, so its own
  // goes first.
  const recordId = (state === 'CONSENT_REQUIRED' && session?.metadata?.id) || externalId;
  return recordId ? askForRoute(platform, recordId) : [];
}

/** The way of a run that a watch has recorded, which the phone may ask the person for. Empty when there is none. */
export async function fetchRouteForRun(
  externalId: string | null,
  runDay: string | null,
  distanceM: number | null,
  durationS: number | null,
): Promise<HealthRoute> {
  try {
    // Cuts a full timestamp down to its day. Without a day there is no search, only the request by
    // id.
    const run = runDay ? { externalId, day: runDay.slice(0, 10), distanceM, durationS } : null;
    const points = await findPoints(await startPlatform(), run, externalId);
    const route = downsampleRoute(points);
    // Uses all the points, because the thinned line cuts corners and would measure too short.
    const splits = route.length > 0 ? splitsFromRoutePoints(points) : [];
    log(`route pts=${route.length} splits=${splits.length}`);
    return { route, splits };
  } catch (error) {
    log('route request failed/denied:', messageOf(error));
    return NO_ROUTE;
  }
}

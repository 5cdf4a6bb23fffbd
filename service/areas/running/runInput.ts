/*
 * Turns what clients send of a run into checked fields. A run that somebody saves and a batch from
 * a watch share the measured fields and the details, and each adds its own. Keys are brought into
 * camel case first, then two readers each take their part of the same object. Both kinds end at
 * the same test of speed, which refuses a saved run but only drops an item of a batch.
 */
import { changes, id, inCamelCase, listOf, nullable, number, oneOf, record, text } from '../../input';
import type { Reader } from '../../input';
import { Refusal } from '../../refusal';
import { pastDay } from './clientDate';
import { paceOf, RUN_TYPES } from './records';

/** No runner has covered a kilometre in two minutes. */
const FASTEST_S_PER_KM = 120;

const measured = {
  date: pastDay,
  distanceM: number({ min: 1, max: 1_000_000 }),
  durationS: number({ min: 1, max: 7 * 24 * 3600 }),
};
const details = {
  avgHr: nullable(number({ min: 0, max: 300 }), null),
  elevationGainM: number({ min: 0, max: 20_000 }),
  environment: oneOf('outdoor', 'treadmill'),
  notes: text({ max: 2000 }),
};

/**
 * Five decimals of a degree are about a metre of latitude, so the way keeps its shape.
 */
const toFiveDecimals = (degrees: number) => Math.round(degrees * 1e5) / 1e5;
/**
 * The pair is read with the wider range of a longitude, then the first number again with that of a
 * latitude: [120, 10] passes the first reading and fails the second.
 */
const point: Reader<[number, number]> = (value, name) => {
  const [latitude, longitude] = listOf(number({ min: -180, max: 180 }), { min: 2, max: 2 })(value, name);
  return [toFiveDecimals(number({ min: -90, max: 90 })(latitude, name)), toFiveDecimals(longitude!)];
};

const course = {
  splits: listOf(number({ min: 1, max: 24 * 3600 }), { max: 1000 }),
  route: listOf(point, { max: 50_000 }),
};
/** What can be added to a run later. */
export const readCourse = changes(course);

const readMeasured = record({ ...measured, runType: oneOf(...RUN_TYPES) });
/**
 * `source` leaves out 'health', which only `importRun` and merging with a watch's run set.
 */
const readDetails = changes({
  ...details,
  ...course,
  source: oneOf('manual', 'gps'),
  shoe: nullable(id, null),
  effort: nullable(number({ min: 1, max: 10, whole: true }), null),
  elevationProfile: listOf(number({ min: -1000, max: 10_000 })),
  consoleDistanceM: nullable(number({ min: 0, max: 1_000_000 }), null),
});

/**
 * Under a kilometre the pace isn't looked at. From there on 5000 m in 600 s, 120 s per km, just
 * passes, and 590 s doesn't.
 */
const isPossible = (run: { distanceM: number; durationS: number }) =>
  run.distanceM < 1000 || paceOf(run) >= FASTEST_S_PER_KM;

/** A run that somebody saves. */
export function readLoggedRun(body: unknown) {
  const given = inCamelCase(body);
  const run = { ...readMeasured(given), ...readDetails(given) };
  if (!isPossible(run)) throw new Refusal(400, 'Nobody runs that fast. Check the distance and the time.');
  return run;
}

/**
 * The id may not be empty: `importRun` takes an empty `externalId` as the sign of a run that no
 * watch has been matched with.
 */
const readWatchMeasured = record({ ...measured, externalId: text({ min: 1, max: 200 }) });
const readWatchDetails = changes({ ...details, runType: oneOf('easy', 'walk') });
const watchRun = (value: unknown) => {
  const given = inCamelCase(value);
  return { ...readWatchMeasured(given), ...readWatchDetails(given) };
};
const readBatch = record({ runs: listOf(watchRun, { max: 200 }) });

/** What a watch has recorded. A ride that it took for a run is left out; the others still count. */
export const readWatchRuns = (body: unknown) => readBatch(body).runs.filter(isPossible);

import { NEW_RUN, type RunRow, type RunType } from '../records';
import { lengthOf, wayOf } from './ways';

export interface Outing {
  date: string;
  runType: RunType;
  km: number;
  /** On the whole, pauses between hard parts included. */
  paceSPerKm: number;
  /** How it was recorded. Only a phone or a watch with GPS knows the way. */
  by: 'gps' | 'watch' | 'hand' | 'treadmill';
  maxHr: number;
  /** Where there are hills. */
  climbPerKm?: number;
  notes?: string;
}

/** The heart's share of its maximum, and how hard it feels. */
const STRAIN: Record<RunType, { heart: number; effort: number }> = {
  walk: { heart: 0.55, effort: 1 },
  easy: { heart: 0.74, effort: 3 },
  long: { heart: 0.77, effort: 5 },
  tempo: { heart: 0.86, effort: 7 },
  interval: { heart: 0.85, effort: 8 },
  race: { heart: 0.92, effort: 10 },
};

/** How much slower than the whole run one of its kilometres is. */
function shapeOf(runType: RunType, kilometre: number, of: number): number {
  const isWarmUp = kilometre === 0 || (kilometre === of - 1 && of > 4);
  if (runType === 'tempo') return isWarmUp ? 1.12 : 0.95;
  if (runType === 'interval') return isWarmUp ? 1.14 : kilometre % 2 === 0 ? 1.02 : 0.92;
  if (runType === 'race') return 1.015 - (0.03 * kilometre) / of;
  return 1.02 - (0.03 * kilometre) / of;
}

/** Near the lake's level, with the ramps of bridges and underpasses. */
function altitudes(km: number, random: () => number): number[] {
  let altitude = 179;
  return Array.from({ length: Math.min(40, Math.round(4 * km)) }, () => {
    altitude += (181 - altitude) * 0.3 + (random() - 0.5) * 5;
    return Math.round(altitude * 10) / 10;
  });
}

export type DemoRun = Omit<RunRow, 'id' | 'personId'>;

/** A run as it would have been recorded on that day. */
export function demoRun(outing: Outing, random: () => number): DemoRun {
  const { by, climbPerKm, date, km, maxHr, paceSPerKm, runType, notes = '' } = outing;
  const around = (value: number, share: number) => value * (1 + (random() - 0.5) * 2 * share);
  const isRace = runType === 'race';
  const route = by === 'gps' ? wayOf(km, random(), isRace) : [];
  // Nobody runs a race on its shortest line.
  const lengthM = isRace ? km * 1004 : route.length > 0 ? lengthOf(route) : km * 1000;
  const measuredM = around(lengthM, 0.004);
  const distanceM = by === 'hand' || by === 'treadmill' ? Math.round(km * 10) * 100 : Math.round(measuredM);

  const count = Math.floor(distanceM / 1000);
  const shape = Array.from({ length: count }, (_, index) => around(shapeOf(runType, index, count), 0.02));
  const mean = shape.reduce((sum, share) => sum + share, 0) / Math.max(1, count);
  const splits = by === 'hand' ? [] : shape.map((share) => Math.round((paceSPerKm * share) / mean));
  const rest = (distanceM / 1000 - splits.length) * paceSPerKm;
  const elevationProfile = by === 'gps' ? altitudes(km, random) : [];
  const climbs = elevationProfile.map((altitude, index) =>
    Math.max(0, altitude - (elevationProfile[index - 1] ?? 999)),
  );
  const { heart, effort } = STRAIN[runType];
  const minute = String(Math.floor(random() * 60)).padStart(2, '0');

  return {
    ...NEW_RUN,
    date,
    distanceM,
    durationS: Math.round(splits.reduce((sum, split) => sum + split, rest)),
    runType,
    avgHr: by === 'hand' ? null : Math.round(around(heart * maxHr, 0.02)),
    notes,
    source: by === 'gps' ? 'gps' : by === 'watch' ? 'health' : 'manual',
    splits,
    route,
    environment: by === 'treadmill' ? 'treadmill' : 'outdoor',
    externalId: by === 'watch' ? `watch-${date}` : '',
    effort: by === 'watch' ? null : effort,
    elevationGainM: Math.round(climbPerKm ? climbPerKm * km : climbs.reduce((sum, climb) => sum + climb, 0)),
    elevationProfile,
    consoleDistanceM: by === 'treadmill' ? distanceM : null,
    createdAt: `${date}T0${random() < 0.5 ? 6 : 7}:${minute}:00.000Z`,
  };
}

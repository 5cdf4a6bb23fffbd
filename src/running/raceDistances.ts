/** What somebody can train for or enter, in the order in which it is offered. */
export const RACE_DISTANCES = [
  { m: 5000, label: '5K' },
  { m: 10000, label: '10K' },
  { m: 21097, label: 'Half' },
  { m: 42195, label: 'Marathon' },
  { m: 50000, label: '50K' },
] as const;

export const RACE_DIST_LABEL: Readonly<Record<number, string>> = Object.fromEntries(
  RACE_DISTANCES.map(({ m, label }) => [m, label]),
);

/** A finish time to start from, in seconds. */
export const DEFAULT_TARGET_S: Readonly<Record<number, number>> = {
  5000: 1800,
  10000: 3600,
  21097: 7800,
  42195: 16200,
  50000: 21600,
};
export const MIN_TARGET_S = 600;
const MAX_TARGET_S = 8 * 3600;

/** A time that is as good over another distance, by Riegel's formula. */
const asGood = (timeS: number, fromM: number, toM: number) => Math.round(timeS * (toM / fromM) ** 1.06);

/** The 5K time that an effort over another distance speaks for. */
export const seedK5 = (distanceM: number, timeS: number): number =>
  Math.min(4000, Math.max(720, asGood(timeS, distanceM, 5000)));

interface RaceTarget {
  raceDistanceM: number | null;
  targetTimeS: number | null;
}

/** What becomes of a target when the race is over another distance: nobody runs a marathon in the time of their 5K. */
export function targetOver(distanceM: number | null, { raceDistanceM, targetTimeS }: RaceTarget): number | null {
  if (!raceDistanceM || !targetTimeS || distanceM === raceDistanceM) return targetTimeS;
  if (distanceM === null) return null;
  // Nobody has chosen it.
  if (targetTimeS === DEFAULT_TARGET_S[raceDistanceM]) return DEFAULT_TARGET_S[distanceM] ?? null;
  return Math.min(MAX_TARGET_S, Math.max(MIN_TARGET_S, asGood(targetTimeS, raceDistanceM, distanceM)));
}

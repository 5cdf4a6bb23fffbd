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

/** The 5K time that an effort over another distance speaks for, by Riegel's formula. */
export function seedK5(distanceM: number, timeS: number): number {
  const equivalent = Math.round(timeS * (5000 / distanceM) ** 1.06);
  return Math.min(4000, Math.max(720, equivalent));
}

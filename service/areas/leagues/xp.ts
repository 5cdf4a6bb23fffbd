/** What somebody did once, as far as it counts for experience points: how long and how hard, never how fast or far. */
export interface Training {
  /** The person's own day, "YYYY-MM-DD". */
  date: string;
  /** "readiness" is no training of its own, but comes on top on a day when the body was ready for one. */
  source: 'run' | 'workout' | 'coached' | 'readiness';
  minutes: number;
  /** From 1 to 10; null when nobody said. */
  effort: number | null;
  /** Nothing but the person's word tells of it. */
  isSelfReported: boolean;
  /** False for what no human can do on foot. */
  isPossible: boolean;
  /** Only of runs, not of walks. */
  runKm: number;
}

export const DAILY_CAP = 120;
const FOR_SHOWING_UP = 20;
const FOR_READINESS = 10;
const LEAST = 5;
const MOST = 90;
const MOST_SELF_REPORTED = 45;
const USUAL_EFFORT = 4;

export function xpFor({ effort, isPossible, isSelfReported, minutes, source }: Training): number {
  if (source === 'readiness') return FOR_READINESS;
  if (!isPossible) return 0;
  const intensity = 0.8 + 0.05 * (effort ?? USUAL_EFFORT);
  return Math.min(isSelfReported ? MOST_SELF_REPORTED : MOST, Math.max(LEAST, Math.round(minutes * intensity)));
}

/** How the points of one day came about. */
export function xpOfDay(trainings: readonly Training[]) {
  const entries = trainings.map((one) => ({ source: one.source, xp: xpFor(one), flagged: !one.isPossible }));
  const consistencyBonus = entries.some(({ flagged }) => !flagged) ? FOR_SHOWING_UP : 0;
  const earned = entries.reduce((sum, { xp }) => sum + xp, consistencyBonus);
  return { xp: Math.min(DAILY_CAP, earned), cap: DAILY_CAP, consistencyBonus, entries };
}

/** The points of each day on which somebody earned some. */
export function xpByDay(trainings: readonly Training[]): Map<string, number> {
  const days = new Map<string, Training[]>();
  for (const one of trainings) days.set(one.date, [...(days.get(one.date) ?? []), one]);
  const points = [...days].map(([date, some]) => [date, xpOfDay(some).xp] as const);
  return new Map(points.filter(([, xp]) => xp > 0));
}

export const xpOf = (trainings: readonly Training[]) =>
  [...xpByDay(trainings).values()].reduce((sum, xp) => sum + xp, 0);

/** Each level takes a hundred points more than the one before it. */
const xpNeeded = (level: number) => 100 * level;
export const xpToReach = (level: number) => 50 * level * (level - 1);

export function levelAt(xp: number): { level: number; levelXp: number; levelXpNeeded: number } {
  let level = 1;
  while (xpToReach(level + 1) <= xp) level += 1;
  return { level, levelXp: xp - xpToReach(level), levelXpNeeded: xpNeeded(level) };
}

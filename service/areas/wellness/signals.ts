import { addDays, daysBetween } from '../../clock';
import type { RunRow } from '../running/records';
import type { Night } from './records';

/** What the scores are worked out from. */
export interface Body {
  /** Oldest first. */
  nights: readonly Night[];
  runs: readonly Pick<RunRow, 'date' | 'durationS' | 'effort' | 'runType'>[];
}

/** So many nights it takes to know what is usual for somebody. */
const BASELINE_NIGHTS = 7;
const BASELINE_DAYS = 28;
const SLEEP_NEED_MIN = 8 * 60;
/** Smaller changes of the variability are chance, however steady it was so far. */
const LEAST_SPREAD = 0.08;

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const mean = (values: readonly number[]) => sum(values) / values.length;
const toTenth = (value: number) => Math.round(value * 10) / 10;
const toScore = (value: number) => Math.round(Math.min(100, Math.max(0, value)));

type Signal = 'hrvRmssdMs' | 'restingHr';

type Compared =
  | { usual: number[]; value: number }
  | { usual: null; building: { reason?: string; daysHave?: number; daysNeed?: number } };

/** The day's value beside those before it; how far the baseline has come while there are too few. */
function compared(nights: readonly Night[], signal: Signal, day: string): Compared {
  const since = addDays(day, -BASELINE_DAYS);
  const known = nights.filter((night) => night.date > since && night.date <= day && night[signal] !== null);
  if (known.length < BASELINE_NIGHTS) {
    const progress = { reason: 'building baseline', daysHave: known.length, daysNeed: BASELINE_NIGHTS };
    return { usual: null, building: known.length > 0 ? progress : {} };
  }
  const values = known.map((night) => night[signal]!);
  if (known.at(-1)!.date !== day) {
    return { usual: null, building: { reason: 'no recent night', daysHave: known.length, daysNeed: BASELINE_NIGHTS } };
  }
  return { usual: values.slice(0, -1), value: values.at(-1)! };
}

function hrvOn({ nights }: Body, day: string) {
  const found = compared(nights, 'hrvRmssdMs', day);
  if (!found.usual) return { score: null, z: null, ...found.building };
  // Twice as much is as unusual as half as much.
  const logs = found.usual.map(Math.log);
  const spread = Math.sqrt(mean(logs.map((log) => (log - mean(logs)) ** 2)));
  const z = (Math.log(found.value) - mean(logs)) / Math.max(LEAST_SPREAD, spread);
  return { score: toScore(82 + 18 * z), z: toTenth(z) };
}

function rhrOn({ nights }: Body, day: string) {
  const found = compared(nights, 'restingHr', day);
  if (!found.usual) return { score: null, deltaBpm: null, ...found.building };
  const deltaBpm = found.value - mean(found.usual);
  return { score: toScore(85 - 6 * deltaBpm), deltaBpm: toTenth(deltaBpm) };
}

interface Sleep {
  score: number | null;
  lastNightMin: number | null;
  /** In its place while last night hasn't arrived. */
  nightBeforeMin?: number | null;
  debt7dHours: number | null;
}

/** What is missing from last night counts most, but one good night doesn't make up for a short week. */
function sleepOn({ nights }: Body, day: string): Sleep {
  const weekAgo = addDays(day, -7);
  const week = nights.filter((night) => night.date > weekAgo && night.date <= day);
  const lastNightMin = week.find((night) => night.date === day)?.sleepMinutes ?? null;
  if (lastNightMin === null) return { score: null, lastNightMin, debt7dHours: null };
  const missing = (minutes: number) => Math.max(0, SLEEP_NEED_MIN - minutes);
  const debtHours = sum(week.map(({ sleepMinutes }) => missing(sleepMinutes ?? SLEEP_NEED_MIN))) / 60;
  const score = toScore(100 - 0.3 * missing(lastNightMin) - 2.5 * debtHours);
  return { score, lastNightMin, debt7dHours: toTenth(debtHours) };
}

/** When the runner didn't say how hard it felt. */
const usualEffort = (runType: RunRow['runType']) => (runType === 'walk' ? 1 : 4);
const demandOf = (runs: Body['runs']) =>
  sum(runs.map(({ durationS, effort, runType }) => durationS * (effort ?? usualEffort(runType))));

/** By how many times as much as usual the last week demanded. */
const LOAD_SCORES: [acwr: number, score: number][] = [
  [0.8, 95],
  [1, 88],
  [1.3, 75],
  [1.5, 50],
  [2, 15],
];

function loadScore(acwr: number): number {
  const within = Math.min(2, Math.max(0.8, acwr));
  const next = Math.max(
    1,
    LOAD_SCORES.findIndex(([at]) => at >= within),
  );
  const [from, fromScore] = LOAD_SCORES[next - 1]!;
  const [to, score] = LOAD_SCORES[next]!;
  return toScore(fromScore + ((score - fromScore) * (within - from)) / (to - from));
}

/** The last week's training beside a usual week of the last month. Two weeks tell too little. */
function loadOn({ runs }: Body, day: string) {
  const [weekAgo, monthAgo] = [addDays(day, -7), addDays(day, -28)];
  const month = runs.filter((run) => run.date > monthAgo && run.date <= day);
  const days = Math.max(0, ...month.map((run) => daysBetween(run.date, day) + 1));
  if (days <= 14) return { score: null, acwr: null };
  const week = month.filter((run) => run.date > weekAgo);
  const acwr = demandOf(week) / (demandOf(month) / (days / 7));
  return { score: loadScore(acwr), acwr: Math.round(acwr * 100) / 100 };
}

/** Each signal of a day with its score from 0 to 100, or null where it is missing. */
export const signalsOn = (body: Body, day: string) => ({
  hrv: hrvOn(body, day),
  rhr: rhrOn(body, day),
  sleep: sleepOn(body, day),
  load: loadOn(body, day),
});

export type Signals = ReturnType<typeof signalsOn>;

import { addDays, daysBetween } from '../../clock';
import type { RunRow } from '../running/records';
import type { Night } from './records';

/** What the scores are worked out from. */
export interface Body {
  /** Oldest first. */
  nights: readonly Night[];
  runs: readonly Pick<RunRow, 'date' | 'durationS' | 'effort' | 'runType'>[];
}

/** As many nights it takes to know what is usual for somebody. */
export const BASELINE_NIGHTS = 7;
const BASELINE_DAYS = 28;
const SLEEP_NEED_MIN = 8 * 60;
/** From 1 to 10, when the runner didn't say how hard it felt. */
const USUAL_EFFORT = { run: 4, walk: 1 };
/** Smaller changes of the variability are chance, however steady it was so far. */
const LEAST_SPREAD = 0.08;

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const mean = (values: readonly number[]) => sum(values) / values.length;
const toTenth = (value: number) => Math.round(value * 10) / 10;
const toScore = (value: number) => Math.round(Math.min(100, Math.max(0, value)));

/** The score on a line through these points, which goes on level at both ends. */
function scoreAlong(points: readonly [value: number, score: number][], value: number): number {
  const next = points.findIndex(([at]) => at >= value);
  if (next === -1) return points.at(-1)![1];
  if (next === 0) return points[0]![1];
  const [[from, fromScore], [to, toScoreAt]] = [points[next - 1]!, points[next]!];
  return toScore(fromScore + ((toScoreAt - fromScore) * (value - from)) / (to - from));
}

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
  if (known.at(-1)!.date !== day) return { usual: null, building: {} };
  return { usual: values.slice(0, -1), value: values.at(-1)! };
}

function hrvOn({ nights }: Body, day: string) {
  const found = compared(nights, 'hrvRmssdMs', day);
  if (!found.usual) return { score: null, z: null, ...found.building };
  // Twice as much means as much as half of it.
  const logs = found.usual.map(Math.log);
  const spread = Math.sqrt(mean(logs.map((log) => (log - mean(logs)) ** 2)));
  const z = (Math.log(found.value) - mean(logs)) / Math.max(LEAST_SPREAD, spread);
  return { score: toScore(78 + 20 * z), z: toTenth(z) };
}

function rhrOn({ nights }: Body, day: string) {
  const found = compared(nights, 'restingHr', day);
  if (!found.usual) return { score: null, deltaBpm: null, ...found.building };
  const deltaBpm = found.value - mean(found.usual);
  return { score: toScore(85 - 6 * deltaBpm), deltaBpm: toTenth(deltaBpm) };
}

/** What is missing from last night counts most, but one good night doesn't make up for a short week. */
function sleepOn({ nights }: Body, day: string) {
  const week = nights.filter((night) => night.date > addDays(day, -7) && night.date <= day);
  const lastNightMin = week.find((night) => night.date === day)?.sleepMinutes ?? null;
  if (lastNightMin === null) return { score: null, lastNightMin, debt7dHours: null };
  const missing = (minutes: number) => Math.max(0, SLEEP_NEED_MIN - minutes);
  const debtHours = sum(week.map(({ sleepMinutes }) => missing(sleepMinutes ?? SLEEP_NEED_MIN))) / 60;
  const score = toScore(100 - 0.3 * missing(lastNightMin) - 2 * debtHours);
  return { score, lastNightMin, debt7dHours: toTenth(debtHours) };
}

/** How much harder the last week was than a usual one of the last month. Two weeks tell too little. */
function loadOn({ runs }: Body, day: string) {
  const recent = runs.filter((run) => run.date > addDays(day, -28) && run.date <= day);
  const days = Math.max(0, ...recent.map((run) => daysBetween(run.date, day) + 1));
  if (days <= 14) return { score: null, acwr: null };
  const loadOf = (some: typeof recent) =>
    sum(
      some.map(
        ({ durationS, effort, runType }) =>
          durationS * (effort ?? (runType === 'walk' ? USUAL_EFFORT.walk : USUAL_EFFORT.run)),
      ),
    );
  const acwr = loadOf(recent.filter((run) => run.date > addDays(day, -7))) / (loadOf(recent) / (days / 7));
  const score = scoreAlong([[0.8, 95], [1, 88], [1.3, 70], [1.5, 50], [2, 15]], acwr); // prettier-ignore
  return { score, acwr: Math.round(acwr * 100) / 100 };
}

/** Each signal of a day with its score from 0 to 100, or null where it is missing. */
export const signalsOn = (body: Body, day: string) => ({
  hrv: hrvOn(body, day),
  rhr: rhrOn(body, day),
  sleep: sleepOn(body, day),
  load: loadOn(body, day),
});

export type Signals = ReturnType<typeof signalsOn>;

import { addDays, mondayOf, weekNumber } from '../../clock';
import { bestsOf, fastestOver, isRunning } from './bests';
import { fitnessOn, timeOver } from './plan/fitness';
import { once } from '../../table';
import { paceOf, RUN_TYPES, type Goal, type RunRow } from './records';

const WEEKS_SHOWN = 12;
/** Shorter runs say little about how fast somebody is. */
const EFFORT_KM = 3;
const RECENT_DAYS = 90;

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const least = (values: number[]) => (values.length > 0 ? Math.min(...values) : null);
const toKm = (runs: Readonly<RunRow>[], decimals = 1) => {
  const factor = 10 ** decimals;
  return Math.round((sum(runs.map((run) => run.distanceM)) / 1000) * factor) / factor;
};

/** The best pace over three kilometres of a run, or over all of it where nobody took its splits. */
function bestPace(run: Readonly<RunRow>): number[] {
  if (run.distanceM < EFFORT_KM * 1000) return [];
  return [run.splits.length < EFFORT_KM ? paceOf(run) : Math.round(fastestOver(run, EFFORT_KM)! / EFFORT_KM)];
}

const lengthUpTo = (weeks: ReadonlyMap<number, unknown>, week: number) => {
  let length = 0;
  while (weeks.has(week - length)) length += 1;
  return length;
};

/** What takes all the runs that there are. */
const wholeLife = once((all: readonly Readonly<RunRow>[]) => {
  const runs = all.filter(isRunning);
  /** All weeks with a run, as `weekNumber` counts them. */
  const byWeek = new Map<number, Readonly<RunRow>[]>();
  for (const run of runs) {
    const week = weekNumber(run.date);
    const known = byWeek.get(week);
    if (known) known.push(run);
    else byWeek.set(week, [run]);
  }
  const ends = [...byWeek.keys()].filter((week) => !byWeek.has(week + 1));
  return {
    runs,
    byWeek,
    firstWeek: Math.min(...byWeek.keys()),
    bests: bestsOf(runs),
    bestPaceSPerKm: least(runs.flatMap(bestPace)),
    longestWeeks: Math.max(0, ...ends.map((week) => lengthUpTo(byWeek, week))),
  };
});

/** The same estimate as in the plan; none before there is a run to go by. */
function estimates(runs: readonly Readonly<RunRow>[], today: string, goal: Readonly<Goal> | undefined) {
  const said = goal ?? { ability: '', seedK5S: null, seedOn: null, startedOn: today };
  const { hasRuns, k5S } = fitnessOn(addDays(today, 1), runs, said);
  return hasRuns ? { est5kS: k5S, est10kS: Math.round(timeOver(10_000, k5S)) } : { est5kS: null, est10kS: null };
}

/** The statistics of somebody's runs as they stand on a day. */
export function summarize(all: readonly Readonly<RunRow>[], today: string, goal?: Readonly<Goal>) {
  const { bestPaceSPerKm, bests, byWeek, firstWeek, longestWeeks, runs } = wholeLife(all);
  const since = addDays(today, -RECENT_DAYS);
  const recent = runs.filter((run) => run.date > since);
  const thisWeek = weekNumber(today);
  const shownWeeks = Array.from({ length: WEEKS_SHOWN }, (_, index) => index + 1 - WEEKS_SHOWN)
    .filter((ahead) => thisWeek + ahead >= firstWeek)
    .map((ahead) => ({
      weekStart: addDays(mondayOf(today), 7 * ahead),
      runs: byWeek.get(thisWeek + ahead) ?? [],
    }));
  const kmByType = RUN_TYPES.map((type) => [type, toKm(recent.filter((run) => run.runType === type))] as const);
  const thisYear = runs.filter((run) => run.date.slice(0, 4) === today.slice(0, 4));

  return {
    weeklyVolume: shownWeeks.map((week) => ({ weekStart: week.weekStart, distanceKm: toKm(week.runs) })),
    paceTrend: shownWeeks.flatMap(({ weekStart, runs: some }) => {
      const bestPaceSPerKm = least(some.flatMap(bestPace));
      return bestPaceSPerKm === null ? [] : [{ weekStart, bestPaceSPerKm }];
    }),
    records: {
      longestKm: runs.length > 0 ? Math.round((bests.get('longest_run')?.value ?? 0) / 10) / 100 : null,
      bestPaceSPerKm,
      ...estimates(runs, today, goal),
    },
    streak: {
      // A week that has only begun doesn't end it.
      currentWeeks: lengthUpTo(byWeek, byWeek.has(thisWeek) ? thisWeek : thisWeek - 1),
      longestWeeks,
    },
    personalRecords: [...bests].map(([kind, { value, run }]) => ({
      kind,
      value,
      runId: run.id,
      achievedAt: `${run.date}T00:00:00Z`,
    })),
    yearKm: toKm(thisYear, 0),
    typeSplit: Object.fromEntries(kmByType.filter(([, km]) => km > 0)),
  };
}

import type { LocalDate } from '@/core/localDate';
import { reuseEqual } from '@/core/reuseEqual';

import { normalizePlanPayload, type RunPlan } from './plan';
import type { Run, RunLogResult, RunSummary, Shoe } from './records';

export type RunningPart = 'runs' | 'summary' | 'plan' | 'shoes';

/** What the phone knows of the viewer's running. */
export interface KnownRunning extends RunPlan {
  /** Newest first, with those that wait on this device. */
  runs: Run[];
  summary: RunSummary | null;
  shoes: Shoe[];
  /** Runs that are being deleted. They stay in the list until the server has confirmed it. */
  leaving: readonly string[];
  /** Until then there may be only the newest. */
  hasYear: boolean;
  /** Also those from before the last year. */
  hasAllRuns: boolean;
  /** What the server has answered, if only as the device keeps it. Until then nobody knows that there is nothing. */
  known: Record<RunningPart, boolean>;
}

export const noPart: Record<RunningPart, boolean> = { runs: false, summary: false, plan: false, shoes: false };
export const nothingKnown: KnownRunning = {
  runs: [],
  summary: null,
  goal: null,
  planWeek: null,
  canUndo: false,
  shoes: [],
  leaving: [],
  hasYear: false,
  hasAllRuns: false,
  known: noPart,
};

export const withRuns = (saved: KnownRunning, runs: Run[]): KnownRunning => ({
  ...saved,
  runs: reuseEqual(saved.runs, runs),
  known: { ...saved.known, runs: true },
});

/**
 * The runs that a list names, and from before its first day those that are known. A way that is known whole stays whole:
 * lists may only sketch it.
 */
export function withListed(known: readonly Run[], listed: readonly Run[], since: LocalDate): Run[] {
  const knownById = new Map(known.map((run) => [run.id, run]));
  const ids = new Set(listed.map(({ id }) => id));
  const named = listed.map((run) => {
    const before = knownById.get(run.id);
    const { isOutline, ...whole } = run;
    const isWhole = isOutline && before && !before.isOutline && isSameLength(before, run);
    const merged = isWhole ? { ...whole, route: before.route, splits: before.splits } : run;
    return before?.waitedAs ? { ...merged, waitedAs: before.waitedAs } : merged;
  });
  // The server's day may be another one than the phone's.
  return [...named, ...known.filter(({ date, id }) => date <= since && !ids.has(id))];
}

const isSameLength = (one: Run, other: Run) =>
  one.distance_m === other.distance_m && one.duration_s === other.duration_s;

/** Runs with one that the queue has saved. */
export const withArrived = (runs: readonly Run[], run: Run): Run[] =>
  withRunOfItsDay(
    runs.filter(({ id }) => id !== run.id),
    run,
  );

/** A run that was changed, or was missing. */
export const withRun = (runs: readonly Run[], run: Run): Run[] =>
  runs.some(({ id }) => id === run.id)
    ? runs.map((one) => (one.id === run.id ? run : one))
    : withRunOfItsDay(runs, run);

export const withPlan = (saved: KnownRunning, answer: unknown): KnownRunning => {
  const { goal, planWeek, canUndo } = normalizePlanPayload(answer);
  const [sameGoal, sameWeek] = reuseEqual([saved.goal, saved.planWeek], [goal, planWeek]) as [
    typeof goal,
    typeof planWeek,
  ];
  return { ...saved, goal: sameGoal, planWeek: sameWeek, canUndo, known: { ...saved.known, plan: true } };
};

export function withLoggedRun(runs: readonly Run[], { run, merged }: RunLogResult): Run[] {
  const isListed = merged && runs.some(({ id }) => id === run.id);
  return isListed ? runs.map((one) => (one.id === run.id ? run : one)) : [run, ...runs];
}

/** Among the others by its day, in front of those of the same one. */
export function withRunOfItsDay(runs: readonly Run[], run: Run): Run[] {
  const next = runs.findIndex(({ date }) => date <= run.date);
  const place = next < 0 ? runs.length : next;
  return [...runs.slice(0, place), run, ...runs.slice(place)];
}

import type { RunRow } from './records';

export type PrKind = 'fastest_1k' | 'fastest_5k' | 'fastest_10k' | 'longest_run';

/** Seconds, or metres for "longest_run". */
type Bests = Map<PrKind, { value: number; run: Readonly<RunRow> }>;

const FASTEST = { fastest_1k: 1, fastest_5k: 5, fastest_10k: 10 } as const;
/** A run without splits counts for a distance when it was hardly longer, with all of its time: no other was measured. */
const TOLERANCE = 1.05;

/** Walks are kept beside the runs, and count as none. */
export const isRunning = ({ runType }: Pick<RunRow, 'runType'>) => runType !== 'walk';

/** The quickest that a run got over so many kilometres in a row, in seconds; null when it doesn't tell. */
export function fastestOver(run: Readonly<RunRow>, kilometres: number): number | null {
  const { splits, distanceM, durationS } = run;
  if (splits.length < kilometres) {
    const metres = kilometres * 1000;
    return distanceM >= metres && distanceM <= metres * TOLERANCE ? Math.round(durationS) : null;
  }
  let seconds = splits.slice(0, kilometres).reduce((sum, split) => sum + split, 0);
  let fastest = seconds;
  for (let end = kilometres; end < splits.length; end += 1) {
    seconds += splits[end]! - splits[end - kilometres]!;
    fastest = Math.min(fastest, seconds);
  }
  return Math.round(fastest);
}

/** The personal records that these runs hold; of two equal ones the earlier. */
export function bestsOf(runs: readonly Readonly<RunRow>[]): Bests {
  const bests: Bests = new Map();
  const offer = (kind: PrKind, run: Readonly<RunRow>, value: number | null, isBetter: (than: number) => boolean) => {
    const best = bests.get(kind);
    const isEarlier = best?.value === value && run.date < best.run.date;
    if (value !== null && (!best || isBetter(best.value) || isEarlier)) bests.set(kind, { value, run });
  };
  for (const run of runs.filter(isRunning)) {
    for (const [kind, kilometres] of Object.entries(FASTEST) as [PrKind, number][]) {
      const seconds = fastestOver(run, kilometres);
      offer(kind, run, seconds, (than) => seconds! < than);
    }
    offer('longest_run', run, run.distanceM, (than) => run.distanceM > than);
  }
  return bests;
}

/** What the `added` runs have bettered. */
export function newRecords(before: readonly Readonly<RunRow>[], added: readonly Readonly<RunRow>[]) {
  const former = bestsOf(before);
  return [...bestsOf([...before, ...added])]
    .filter(([kind, { value }]) => value !== former.get(kind)?.value)
    .map(([kind, { value }]) => ({ kind, value, previous: former.get(kind)?.value ?? null }));
}

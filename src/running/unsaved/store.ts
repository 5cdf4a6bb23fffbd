import { createAccountStore } from '@/core/accountStore';

import type { RunLogRequest } from '../records';
import { continueKeptRun, type KeptLiveRun } from '../tracking/keptLiveRun';
import { gpsRunRequest } from '../tracking/runRequest';
import { readConsoleDistance } from '../treadmill/consoleDistance';
import { treadmillRequest, type KeptTreadmillRun } from '../treadmill/treadmillRequest';
import { TreadmillSession } from '../treadmill/treadmillSession';
import { findKeptRuns, forgetKeptRun, KEPT_KINDS, putRunAside, type KeptKind, type KeptRun } from './keptRun';

/** A run that a reload, a crash or the end of the session has interrupted. */
export interface InterruptedRun {
  kind: KeptKind;
  kept: KeptRun<unknown>;
  /** As it would be saved now. */
  request: RunLogRequest;
  /** Nobody goes on with it any more: it only waits to be saved or discarded. */
  isOver: boolean;
}

interface UnsavedRunsState {
  /** The viewer's, newest first. */
  runs: readonly InterruptedRun[];
}

interface UnsavedRunsActions {
  look(): Promise<void>;
  /** It stands in the history at once, and reaches the server as soon as it can. */
  save(run: InterruptedRun): Promise<void>;
  discard(run: InterruptedRun): Promise<void>;
}

/** After a longer break it would be another run. */
const LONGEST_BREAK_MS = 3 * 3600 * 1000;
/** A shorter run is no run yet. */
const LEAST_M = 100;

/** What of a kept run its own kind knows. */
const readers = {
  live(kept: KeptLiveRun) {
    const { kind, state, shown } = continueKeptRun(kept);
    return { pausedAtMs: state.pauseStartMs, request: gpsRunRequest(kind, shown.atFinish ?? state, shown.effort) };
  },
  treadmill(kept: KeptTreadmillRun) {
    const session = TreadmillSession.restore(kept.session);
    const { isValid, metres } = readConsoleDistance(kept.consoleText);
    const said = { consoleM: isValid ? metres : null, effort: kept.effort };
    return { pausedAtMs: session.pauseStartMs, request: treadmillRequest(kept.kind, session, said) };
  },
} satisfies Record<KeptKind, (kept: never) => { pausedAtMs: number; request: RunLogRequest }>;

async function findInterrupted(kind: KeptKind): Promise<InterruptedRun[]> {
  const read = readers[kind] as (kept: unknown) => ReturnType<(typeof readers)[KeptKind]>;
  const found = await findKeptRuns(kind);
  return found.flatMap((kept) => {
    try {
      const { pausedAtMs, request } = read(kept.run);
      const isOver = Date.now() - pausedAtMs > LONGEST_BREAK_MS;
      if (!isOver || request.distance_m >= LEAST_M) return { kind, kept, request, isOver };
      void forgetKeptRun(kept);
    } catch (error) {
      console.warn('A run that was kept on this device could not be understood', error);
    }
    return [];
  });
}

/** The run with which its screen goes on when it opens. */
export async function findRunToGoOn<Run>(kind: KeptKind): Promise<KeptRun<Run> | undefined> {
  const found = await findInterrupted(kind);
  return found.find(({ isOver }) => !isOver)?.kept as KeptRun<Run> | undefined;
}

export const useUnsavedRunsStore = createAccountStore<UnsavedRunsState, UnsavedRunsActions>(
  { runs: [] },
  ({ get, set }) => {
    /** A look that has begun before may still find them. */
    const done = new Set<string>();
    const leaveOut = ({ kept }: InterruptedRun) => {
      done.add(kept.name);
      set({ runs: get().runs.filter((other) => other.kept.name !== kept.name) });
    };
    return {
      async look() {
        const found = (await Promise.all(KEPT_KINDS.map(findInterrupted))).flat();
        const left = found.filter(({ kept }) => !done.has(kept.name));
        set({ runs: left.sort((a, b) => b.request.date.localeCompare(a.request.date)) });
      },
      async save(run) {
        leaveOut(run);
        await putRunAside(run.kept, run.request);
      },
      async discard(run) {
        leaveOut(run);
        await forgetKeptRun(run.kept);
      },
    };
  },
);

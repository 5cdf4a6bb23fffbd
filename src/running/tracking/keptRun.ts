import { secureRandomUuid } from '@/core/installation';
import { inTurn } from '@/core/inTurn';
import { systemClock, withinTime } from '@/core/queue/time';
import { getActiveViewerScope, rememberViewer } from '@/core/viewer';
import { keyValue } from '@/native/keyValue';
import { lifecycle } from '@/native/lifecycle';

import type { RunLogRequest, RunLogResult } from '../records';
import { useRunningStore } from '../store';

export const KEPT_KINDS = ['live', 'treadmill'] as const;
export type KeptKind = (typeof KEPT_KINDS)[number];
type Figures = Pick<RunLogRequest, 'distance_m' | 'duration_s'>;

/** A run as the device keeps it. */
export interface KeptRun<Run> {
  /** By it the server knows a run that is sent again. */
  key: string;
  run: Run;
  /** What was sent without an answer: the server may have one of them. */
  tried: Figures[];
}

export interface RunKeeper {
  /** Writes the run now: call it at every change of phase. */
  keep(): void;
  /** Writes it when ten seconds have passed since the last time: call it whenever the run has moved on. */
  keepOnTheWay(): void;
  /** Sends the run; rejects when half a minute brings no answer. Once it is saved, the device forgets it. */
  save(request: RunLogRequest): Promise<RunLogResult>;
  /** The run is discarded. */
  forget(): void;
  /** The screen closes. A run that is neither saved nor discarded stays on the device. */
  close(): void;
}

const EVERY_MS = 10_000;
const PATIENCE_MS = 30_000;

/** Each account has its own, so that a run waits for its runner while somebody else is signed in. */
const nameOf = (kind: KeptKind) => `keptRun.v1:${kind}:${getActiveViewerScope()}`;
const isSame = (one: Figures, other: Figures) =>
  one.distance_m === other.distance_m && one.duration_s === other.duration_s;

/** What a reload, a crash or the end of the session has left of the viewer's run. */
export async function findKeptRun<Run>(kind: KeptKind): Promise<KeptRun<Run> | null> {
  try {
    const name = nameOf(kind);
    // Who has just discarded a run mustn't find it again.
    const text = await inTurn(name, () => keyValue.getItem(name));
    return text ? (JSON.parse(text) as KeptRun<Run>) : null;
  } catch (error) {
    console.warn('A run that was kept on this device could not be read', error);
    return null;
  }
}

/**
 * Keeps a run under way on the device until it is saved or discarded. `read` gives it as JSON can hold it. To go on with
 * a run that `findKeptRun` has found, hand it over as `found`.
 */
export function createRunKeeper<Run>(kind: KeptKind, read: () => Run, found?: KeptRun<Run>): RunKeeper {
  const name = nameOf(kind);
  let { key, tried }: Omit<KeptRun<Run>, 'run'> = found ?? { key: secureRandomUuid(), tried: [] };
  let keptAt = 0;
  let isForgotten = false;
  const isSameViewer = rememberViewer();

  const warn = (error: unknown) => console.warn('This device could not keep the run under way', error);
  const keep = () => {
    if (isForgotten) return;
    keptAt = Date.now();
    const text = JSON.stringify({ key, tried, run: read() } satisfies KeptRun<Run>);
    inTurn(name, () => keyValue.setItem(name, text)).catch(warn);
  };
  const stopWatching = lifecycle.subscribe((state) => {
    if (state !== 'active') keep();
  });
  const forget = () => {
    isForgotten = true;
    stopWatching();
    inTurn(name, () => keyValue.removeItem(name)).catch(warn);
  };

  const send = async (request: RunLogRequest): Promise<RunLogResult> => {
    const { logRun, deleteRun } = useRunningStore.getState();
    const earlier = tried;
    tried = [...earlier, { distance_m: request.distance_m, duration_s: request.duration_s }];
    keep();
    const result = await logRun(request, key);
    const isOutdated = !isSame(result.run, request) && earlier.some((figures) => isSame(figures, result.run));
    if (!result.merged || !isOutdated) return result;
    // An earlier try had arrived after all, and the runner has gone on since: the whole run takes its place.
    if (!isSameViewer()) throw new Error('Somebody else has signed in.');
    await deleteRun(result.run.id);
    key = secureRandomUuid();
    keep();
    if (!isSameViewer()) throw new Error('Somebody else has signed in.');
    return logRun(request, key);
  };

  return {
    keep,
    keepOnTheWay() {
      // A clock that was set back must not stop it.
      if (Math.abs(Date.now() - keptAt) >= EVERY_MS) keep();
    },
    async save(request) {
      const result = await withinTime(systemClock, PATIENCE_MS, send(request));
      forget();
      return result;
    },
    forget,
    close() {
      keep();
      stopWatching();
    },
  };
}

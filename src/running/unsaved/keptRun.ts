import { persist } from '@/core/api/persist';
import { secureRandomUuid } from '@/core/installation';
import { inTurn } from '@/core/inTurn';
import { useSocialOutbox } from '@/core/queue/state';
import { systemClock, withinTime } from '@/core/queue/time';
import { holdSession } from '@/core/session/hold';
import { getActiveViewerScope, rememberViewer } from '@/core/session/viewer';
import { keyValue } from '@/native/keyValue';
import { lifecycle } from '@/native/lifecycle';
import { tabs } from '@/native/tabs';

import type { RunLogRequest, RunLogResult } from '../records';
import { useRunningStore } from '../store';
import { saveLater } from './saveLater';
import { figuresOf, type Attempts } from './sendRun';

export const KEPT_KINDS = ['live', 'treadmill'] as const;
export type KeptKind = (typeof KEPT_KINDS)[number];

/** A run as the device keeps it. */
interface StoredRun<Run> extends Attempts {
  run: Run;
}

export interface KeptRun<Run> extends StoredRun<Run> {
  /** Where the device keeps it. */
  name: string;
}

export interface RunKeeper {
  /** Writes the run now: call it at every change of phase. */
  keep(): void;
  /** Writes it when ten seconds have passed since the last time: call it whenever the run has moved on. */
  keepOnTheWay(): void;
  /** Sends the run; rejects when half a minute brings no answer. Once it is saved, the device forgets it. */
  save(request: RunLogRequest): Promise<RunLogResult>;
  /** Leaves the run to the queue, which saves it as soon as the server can be reached. */
  putAside(request: RunLogRequest): Promise<void>;
  /** The run is discarded. */
  forget(): void;
  /** The screen closes. A run that is neither saved nor discarded stays on the device. */
  close(): void;
}

const EVERY_MS = 10_000;
const PATIENCE_MS = 30_000;
const OTHER_TAB_MS = 300;

/** Each account has its own, so that a run waits for its runner while somebody else is signed in. */
const placeOf = (kind: KeptKind) => `keptRun.v1:${kind}:${getActiveViewerScope()}`;
/** Earlier versions had room for one run, under the bare name. Another account's may begin with it. */
const isAt = (place: string, name: string) => name === place || name.startsWith(`${place}:`);
const isViewers = (name: string) => KEPT_KINDS.some((kind) => isAt(placeOf(kind), name));

/** Whoever has just discarded a run, or left its screen, finds things as they are now. */
const inOrder = <Result>(work: () => Promise<Result>) => inTurn('kept-runs', work);

/** Being saved, or handed to the queue: the device keeps them a moment longer, but nobody is to go on with them. */
const asides = new Set<string>();

/** Whether no other tab is recording it: such a run is its own tab's business. */
const isFree = (name: string) =>
  new Promise<boolean>((resolve) => {
    const answer = (isFound: boolean) => {
      clearTimeout(timer);
      handOn();
      resolve(isFound);
    };
    const timer = setTimeout(() => answer(false), OTHER_TAB_MS);
    const handOn = tabs.takeLead(name, () => queueMicrotask(() => answer(true)));
  });

async function readRun<Run>(name: string): Promise<KeptRun<Run> | null> {
  try {
    const text = await inOrder(() => keyValue.getItem(name));
    return text && (await isFree(name)) ? { ...(JSON.parse(text) as StoredRun<Run>), name } : null;
  } catch (error) {
    console.warn('A run that was kept on this device could not be read', error);
    return null;
  }
}

/** What a reload, a crash or the end of the session has left of the viewer's runs. */
export async function findKeptRuns<Run>(kind: KeptKind): Promise<KeptRun<Run>[]> {
  try {
    const place = placeOf(kind);
    const names = await inOrder(() => keyValue.listNames(place));
    const own = names.filter((name) => isAt(place, name) && !asides.has(name));
    const found = await Promise.all(own.map((name) => readRun<Run>(name)));
    return found.filter((run) => run !== null);
  } catch (error) {
    console.warn('The runs that are kept on this device could not be looked for', error);
    return [];
  }
}

const warn = (error: unknown) => console.warn('This device could not keep the run under way', error);

export const forgetKeptRun = ({ name }: Pick<KeptRun<unknown>, 'name'>): Promise<void> =>
  inOrder(() => keyValue.removeItem(name)).catch(warn);

/**
 * Leaves a run to its runner's queue. This record of it stays until the device keeps the other one: a full phone has only
 * this, and so has a runner whose session has ended meanwhile.
 */
export async function putRunAside(kept: Omit<KeptRun<unknown>, 'run'>, request: RunLogRequest): Promise<void> {
  const { key, name, tried } = kept;
  if (!isViewers(name)) return;
  const isSameViewer = rememberViewer();
  asides.add(name);
  await saveLater({ key, tried, request });
  if (isSameViewer() && useSocialOutbox.getState().isKept) await forgetKeptRun({ name });
}

/**
 * Keeps a run under way on the device until it is saved or discarded, and until then its runner signed in. `read` gives it
 * as JSON can hold it. To go on with a run that `findKeptRuns` has found, hand it over as `found`.
 */
export function createRunKeeper<Run>(kind: KeptKind, read: () => Run, found?: KeptRun<Run>): RunKeeper {
  const key = found?.key ?? secureRandomUuid();
  const name = found?.name ?? `${placeOf(kind)}:${key}`;
  let tried = found?.tried ?? [];
  let keptAt = 0;
  let isForgotten = false;

  const keep = () => {
    if (isForgotten) return;
    keptAt = Date.now();
    const text = JSON.stringify({ key, tried, run: read() } satisfies StoredRun<Run>);
    inOrder(() => keyValue.setItem(name, text)).catch(warn);
  };
  const handOn = tabs.takeLead(name, () => {});
  const letSessionGo = holdSession();
  const stopWatching = lifecycle.subscribe((state) => {
    if (state !== 'active') keep();
  });
  const end = () => {
    isForgotten = true;
    stopWatching();
    handOn();
  };
  const forget = () => {
    end();
    letSessionGo();
    void forgetKeptRun({ name });
  };

  return {
    keep,
    keepOnTheWay() {
      // A clock that was set back must not stop it.
      if (Math.abs(Date.now() - keptAt) >= EVERY_MS) keep();
    },
    async save(request) {
      let isAwaited = true;
      const attempt = () => {
        // The queue may have taken it over.
        if (!isAwaited) throw new Error('Nobody waits for this any longer.');
        const attempts = { key, tried };
        tried = [...tried, figuresOf(request)];
        keep();
        return useRunningStore.getState().logRun(request, attempts);
      };
      asides.add(name);
      try {
        const result = await withinTime(systemClock, PATIENCE_MS, persist(attempt));
        forget();
        return result;
      } catch (error) {
        asides.delete(name);
        throw error;
      } finally {
        isAwaited = false;
      }
    },
    async putAside(request) {
      keep();
      end();
      await putRunAside({ key, name, tried }, request).finally(letSessionGo);
    },
    forget,
    close() {
      keep();
      // Its queue may still be taking it.
      if (!isForgotten) letSessionGo();
      end();
    },
  };
}

import { client, stopOthers } from '@/core/api/client';

import { deleteAt } from '@/core/api/deleteAt';
import { findMade } from '@/core/api/findMade';

import {
  normalizeLogResult,
  normalizeRun,
  normalizeRunSummary,
  type Run,
  type RunLogRequest,
  type RunLogResult,
} from '../records';

export const RUNS = '/api/running/runs/';
export const SUMMARY = `${RUNS}summary/`;
export const pathOfRun = (runId: string): string => `${RUNS}${encodeURIComponent(runId)}/`;

/** A request that hangs would hold up the next try. */
export const SAVE_TIMEOUT_MS = 30_000;

type Figures = Pick<RunLogRequest, 'distance_m' | 'duration_s'>;

/** What is known of earlier tries to save a run. */
export interface Attempts {
  /** By it the server knows a run that is sent again. */
  key: string;
  /** What was sent without an answer: the server may have one of them. */
  tried: readonly Figures[];
  /**
   * Ids of runs that only look the same and were there before: who logs the way to work by hand has walked it back as
   * well.
   */
  others?: readonly string[];
}

/** By which key each run was saved, as far as that is known. */
const savedBy = new Map<string, string>();

/** Whether a run that looks the same is known to be another one. */
export const isAnother = (runId: string, { key, others = [] }: Partial<Attempts>): boolean =>
  others.includes(runId) || (savedBy.has(runId) && savedBy.get(runId) !== key);

export const figuresOf = ({ distance_m, duration_s }: Figures): Figures => ({ distance_m, duration_s });

export const isSame = (one: Figures, other: Figures): boolean =>
  one.distance_m === other.distance_m && one.duration_s === other.duration_s;

/** The ids of runs that look like this one. */
export const alikeIn = (runs: readonly Run[], request: RunLogRequest): string[] =>
  runs.filter((run) => run.date === request.date && isSame(run, request)).map(({ id }) => id);

/**
 * Saves a run once, and as it is now. An earlier try may have arrived after all while the runner went on: the whole run
 * then takes the place of the shorter one.
 */
export async function sendRun(
  request: RunLogRequest,
  attempts: Attempts,
  isCurrent: () => boolean,
): Promise<RunLogResult> {
  const { key, tried } = attempts;
  const checkViewer = () => {
    stopOthers(isCurrent);
  };
  let found = tried.length > 0 ? await findRun(request, attempts) : undefined;
  for (let version = 0; ; version += 1) {
    checkViewer();
    const idempotencyKey = version === 0 ? key : `${key}.${version}`;
    const send = async () =>
      normalizeLogResult((await client.post(RUNS, request, { idempotencyKey, timeout: SAVE_TIMEOUT_MS })).data);
    const result: RunLogResult = found ?? (await send());
    found = undefined;
    const isOutdated = !isSame(result.run, request) && tried.some((figures) => isSame(figures, result.run));
    if (!result.merged || !isOutdated) {
      savedBy.set(result.run.id, key);
      return result;
    }
    checkViewer();
    await deleteAt(pathOfRun(result.run.id));
  }
}

const DAY_MS = 86_400_000;

/** What the server has of a run that was sent before without an answer. */
export async function findRun(
  request: RunLogRequest,
  attempts: Partial<Attempts> = {},
): Promise<RunLogResult | undefined> {
  const { tried = [] } = attempts;
  const found = await findMade(0, {
    path: RUNS,
    params: { days: Math.max(1, Math.ceil((Date.now() - Date.parse(request.date)) / DAY_MS) + 1) },
    isIt(record) {
      if (isAnother(record.text('id'), attempts)) return false;
      const figures = { distance_m: record.number('distanceM'), duration_s: record.number('durationS') };
      return record.text('date') === request.date && [request, ...tried].some((one) => isSame(one, figures));
    },
  });
  if (!found) return undefined;
  const run = normalizeRun(found.data);
  if (attempts.key) savedBy.set(run.id, attempts.key);
  return { run, merged: true, ...(await whatItMeant(run)) };
}

/** What the lost answer would have told of the run. */
async function whatItMeant({ id, distance_m }: Run): Promise<Pick<RunLogResult, 'newPrs' | 'isFirstRun'>> {
  try {
    const { personalRecords, yearKm } = normalizeRunSummary((await client.get(SUMMARY)).data);
    const newPrs = personalRecords.filter((record) => String(record.runId) === id);
    // The year's kilometres are rounded.
    const isAlone = newPrs.length === personalRecords.length && yearKm <= distance_m / 1000 + 0.5;
    return { newPrs, isFirstRun: newPrs.length > 0 && isAlone };
  } catch {
    return { newPrs: [], isFirstRun: false };
  }
}

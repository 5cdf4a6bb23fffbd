import { secureRandomUuid } from '@/core/installation';
import { defineAction } from '@/core/queue/defineAction';
import { waitingActions } from '@/core/queue/state';
import { tryCancelUnsentCreate } from '@/core/queue/store';

import { withArrived, withRunOfItsDay, type KnownRunning } from '../known';
import { normalizeRun, type Run, type RunLogRequest, type RunLogResult } from '../records';
import { keepArrivedRun, yearKey } from '../yearOfRuns';
import { withCountedRun } from './countedRun';
import { alikeIn, figuresOf, findRun, isAnother, isSame, sendRun, type Attempts } from './sendRun';

export interface RunAside extends Attempts {
  request: RunLogRequest;
}

/** As it stands in the history until the server has it. */
const waitingRun = ({ key, request }: RunAside): Run => ({
  ...normalizeRun({ ...request, id: key }),
  pace_s_per_km: Math.round(request.duration_s / (request.distance_m / 1000)),
  isWaiting: true,
});

/** The server may have it already, and only its answer was lost. */
const hasArrived = (runs: readonly Run[], { request, ...attempts }: RunAside) =>
  runs.some(
    (run) => !run.isWaiting && run.date === request.date && isSame(run, request) && !isAnother(run.id, attempts),
  );

/** The history has the run also after a start without reception. */
async function keepingIt<Result extends RunLogResult | undefined>(save: () => Promise<Result>): Promise<Result> {
  const key = yearKey();
  const result = await save();
  if (result) keepArrivedRun(key, result.run);
  return result;
}

/** Saves a run that was put aside, as soon as the server can be reached. */
export const saveLater = defineAction<RunAside, KnownRunning, RunLogResult>('run.save', {
  // One that was given up stands above the list, with the reason.
  change: (shown, aside) =>
    hasArrived(shown.runs, aside)
      ? shown
      : { ...withCountedRun(shown, aside.request), runs: withRunOfItsDay(shown.runs, waitingRun(aside)) },
  reconcile: (saved, { run }, { key, request }) => ({
    ...withCountedRun(saved, request),
    runs: withArrived(saved.runs, { ...run, waitedAs: key }),
  }),
  dedupeKey: ({ key }) => `run.save:${key}`,
  strategy: 'replace',
  keepsRefused: true,
  find: ({ request, ...attempts }) => keepingIt(() => findRun(request, { ...attempts, tried: [] })),
  send: ({ request, ...attempts }, isCurrent) => keepingIt(() => sendRun(request, attempts, isCurrent)),
});

/** The same for one that was logged by hand, and for which nobody answered: it may have arrived all the same. */
export const saveFormLater = (request: RunLogRequest, known: readonly Run[] = []) =>
  saveLater({ key: secureRandomUuid(), tried: [figuresOf(request)], others: alikeIn(known, request), request });

/** Drops a waiting run by its key. False when there is none; rejects when it is on its way to the server. */
export async function dropWaitingRun(key: string): Promise<boolean> {
  const entry = waitingActions().find(
    ({ kind, payload }) => kind === saveLater.kind && (payload as RunAside).key === key,
  );
  if (!entry) return false;
  if (!(await tryCancelUnsentCreate(entry.id))) throw new Error('The run is being saved.');
  return true;
}

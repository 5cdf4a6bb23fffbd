import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { ApiRequestError, client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { findMade, saysAll } from '@/core/api/findMade';
import { deleteAt } from '@/core/api/deleteAt';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { extractResults } from '@/core/api/paging';
import { persist } from '@/core/api/persist';
import { reuseEqual } from '@/core/reuseEqual';
import type { RoutePoint } from '@/core/route';

import {
  noPart,
  nothingKnown,
  withListed,
  withLoggedRun,
  withPlan,
  withRun,
  withRuns,
  type KnownRunning,
  type RunningPart,
} from './known';
import { isWeekOver } from './plan';
import { createPlanActions, type PlanActions } from './planActions';
import {
  normalizeLogResult,
  normalizeRun,
  normalizeRunSummary,
  normalizeShoe,
  type Run,
  type RunLogRequest,
  type RunLogResult,
} from './records';
import { dropWaitingRun, saveLater } from './unsaved/saveLater';
import { alikeIn, findRun, pathOfRun, RUNS, SAVE_TIMEOUT_MS, sendRun, SUMMARY, type Attempts } from './unsaved/sendRun';
import { askFor, askForList, askForYear, changeKeptYear, daysAgo, NEWEST_DAYS, YEAR_DAYS, yearKey } from './yearOfRuns';

/** It answered, and has no such thing. */
const hasRefused = (error: unknown) => error instanceof ApiRequestError && error.response !== undefined;

interface RunningState extends KnownRunning {
  /** `fetchRuns` is under way. */
  isLoading: boolean;
  /** What was asked for in vain and isn't known from earlier either. */
  failed: Record<RunningPart, boolean>;
}

/** All reject when the server refuses or doesn't answer; a load only when the device keeps no answer either. */
interface RunningActions extends PlanActions {
  /** All of them without a number of days. Earlier ones that are known stay. */
  fetchRuns(days?: number): Promise<void>;
  /** The last year: all of it now and then, or when it has to be whole; otherwise what is new. */
  fetchYear(isWhole?: boolean): Promise<void>;
  /** One run with its whole way, also from before what is loaded. */
  fetchRun(runId: string): Promise<void>;
  fetchSummary(): Promise<void>;
  fetchShoes(): Promise<void>;
  /**
   * A repeated try with the same request saves nothing twice. Say what was tried where the run may have grown since, or
   * the app may be restarted in between.
   */
  logRun(request: RunLogRequest, attempts?: Attempts): Promise<RunLogResult>;
  saveRunRoute(runId: string, route: RoutePoint[], splits?: number[]): Promise<void>;
  deleteRun(runId: string): Promise<void>;
  createShoe(name: string): Promise<void>;
  retireShoe(shoeId: string, retired: boolean): Promise<void>;
}

const SHOES = '/api/running/shoes/';

/**
 * The viewer's runs, statistics, plan and shoes. Nothing shows before the server has confirmed it, and an answer that a
 * change has overtaken is asked for again, since a saved run concerns them all.
 */
export const useRunningStore = createAccountStore<RunningState, RunningActions>(
  { ...nothingKnown, isLoading: false, failed: noPart },
  ({ get, isCurrent, set }) => {
    const copy = createEditedCopy<KnownRunning>(nothingKnown, set, { isCurrent, actions: [saveLater] });
    const once = createOnce(RUNS);
    let loads = 0;

    const isMissing = (part: RunningPart) => {
      const { known, planWeek } = get();
      // Last week's plan, which the device has kept, says nothing about this one.
      return !known[part] || (part === 'plan' && planWeek !== null && isWeekOver(planWeek));
    };
    const load = async (
      part: RunningPart,
      question: { path: string; params?: { days?: number }; ask?(): Promise<unknown> },
      accept: typeof withPlan,
    ) => {
      const mark = (hasFailed: boolean) => set({ failed: { ...get().failed, [part]: hasFailed } });
      mark(false);
      try {
        return await copy.load({ ...question, ttlMs: CACHE_TTL.day }, accept);
      } finally {
        mark(isMissing(part));
      }
    };
    const loadRuns = async (work: () => Promise<void>) => {
      loads += 1;
      set({ isLoading: true });
      try {
        await work();
      } finally {
        loads -= 1;
        if (loads === 0) set({ isLoading: false });
      }
    };
    const askForNewest = async () => {
      const since = daysAgo(NEWEST_DAYS);
      const question = { name: 'newest runs', subject: 'runs', ask: () => askFor(NEWEST_DAYS) };
      const newest = await copy.read(question, (saved, runs) =>
        // None lately doesn't mean none in the year.
        runs.length > 0 ? withRuns(saved, withListed(saved.runs, runs, since)) : saved,
      );
      copy.show();
      return newest;
    };
    /** Saves a change of the runs, and brings it into all that is known of them. */
    const editRuns = <Answer>(save: () => Promise<Answer>, change: (runs: Run[], answer: Answer) => Run[]) => {
      const saveAndKeep = async () => {
        const key = yearKey();
        const answer = await save();
        changeKeptYear(key, (runs) => change(runs, answer));
        return answer;
      };
      return edit('runs', saveAndKeep, (saved, answer) => withRuns(saved, change(saved.runs, answer)));
    };
    const edit = <Answer>(
      subject: 'runs' | 'plan' | 'shoes',
      save: () => Promise<Answer>,
      accept: (saved: KnownRunning, answer: Answer) => KnownRunning,
    ) => copy.edit({ subject, change: (shown) => shown, save, accept });

    return {
      ...createPlanActions({
        get,
        load: (question) => load('plan', question, withPlan),
        edit: (save) => edit('plan', save, withPlan),
      }),

      fetchRuns: (days) =>
        loadRuns(async () => {
          const since = days ? daysAgo(days) : '';
          const question = { path: RUNS, params: days ? { days } : {}, ask: () => askForList(days) };
          await load('runs', question, (saved, answer) => ({
            ...withRuns(saved, withListed(saved.runs, extractResults(answer).map(normalizeRun), since)),
            hasYear: saved.hasYear || !days,
            hasAllRuns: saved.hasAllRuns || !days,
          }));
        }),

      fetchYear: (isWhole = false) =>
        loadRuns(async () => {
          const since = daysAgo(YEAR_DAYS);
          const accept = (saved: KnownRunning, answer: unknown) => ({
            ...withRuns(saved, withListed(saved.runs, extractResults(answer).map(normalizeRun), since)),
            hasYear: true,
          });
          const question = { path: RUNS, params: { days: YEAR_DAYS }, ask: () => askForYear(isWhole, askForNewest) };
          await load('runs', question, accept);
        }),

      async fetchRun(runId) {
        const key = yearKey();
        const ask = async () => normalizeRun((await client.get(pathOfRun(runId))).data);
        try {
          const run = await copy.read({ name: pathOfRun(runId), subject: 'runs', ask }, (saved, answer) =>
            withRuns(saved, withRun(saved.runs, answer)),
          );
          copy.show();
          changeKeptYear(key, (runs) => (runs.some(({ id }) => id === runId) ? withRun(runs, run) : runs));
        } catch (error) {
          // Not every server tells of a single run.
          if (!hasRefused(error) || get().runs.some(({ id }) => id === runId)) throw error;
          await get().fetchRuns();
        }
      },

      async fetchSummary() {
        await load('summary', { path: SUMMARY, params: {} }, (saved, answer) => ({
          ...saved,
          summary: normalizeRunSummary(answer),
          known: { ...saved.known, summary: true },
        }));
      },

      async fetchShoes() {
        await load('shoes', { path: SHOES, params: {} }, (saved, answer) => ({
          ...saved,
          shoes: reuseEqual(saved.shoes, extractResults(answer).map(normalizeShoe)),
          known: { ...saved.known, shoes: true },
        }));
      },

      logRun: (request, attempts) => {
        const post = async (options: object) =>
          normalizeLogResult((await client.post(RUNS, request, { ...options, timeout: SAVE_TIMEOUT_MS })).data);
        const send = () =>
          attempts
            ? sendRun(request, attempts, isCurrent)
            : once(
                request,
                post,
                (_, others) => findRun(request, { others }),
                () => alikeIn(get().runs, request),
              );
        return editRuns(send, withLoggedRun);
      },

      async saveRunRoute(runId, route, splits = []) {
        const body = splits.length > 0 ? { route, splits } : { route };
        const save = async () =>
          normalizeRun((await persist(() => client.patch(pathOfRun(runId), body, { timeout: SAVE_TIMEOUT_MS }))).data);
        await editRuns(save, (runs, run) => runs.map((one) => (one.id === runId ? run : one)));
      },

      async deleteRun(runId) {
        if (await dropWaitingRun(runId)) return;
        const without = (runs: Run[]) => runs.filter(({ id }) => id !== runId);
        await copy.edit({
          subject: 'runs',
          change: (shown) => ({ ...shown, leaving: [...shown.leaving, runId] }),
          async save() {
            const key = yearKey();
            await deleteAt(pathOfRun(runId));
            changeKeptYear(key, without);
          },
          accept: (saved) => withRuns(saved, without(saved.runs)),
        });
      },

      async createShoe(name) {
        const create = (options: object) => client.post(SHOES, { name }, options);
        const find = (since: number, before: readonly string[]) =>
          findMade(since, { path: SHOES, before, isIt: saysAll({ name }) });
        const idsNow = () => get().shoes.map(({ id }) => id);
        await edit(
          'shoes',
          async () => (await once({ shoe: name }, create, find, idsNow)).data,
          (saved, answer) => ({
            ...saved,
            shoes: [...saved.shoes, { ...normalizeShoe(answer), retired: false, total_km: 0 }],
          }),
        );
      },

      async retireShoe(shoeId, retired) {
        await edit(
          'shoes',
          () => persist(() => client.patch(`${SHOES}${encodeURIComponent(shoeId)}/`, { retired })),
          (saved) => ({
            ...saved,
            shoes: saved.shoes.map((shoe) => (shoe.id === shoeId ? { ...shoe, retired } : shoe)),
          }),
        );
      },
    };
  },
);

import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep } from '@/core/cache/readThrough';
import { client } from '@/core/client';
import { createOnce } from '@/core/createOnce';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { localToday, type LocalDate } from '@/core/localDate';
import { extractResults } from '@/core/paging';
import { reuseEqual } from '@/core/reuseEqual';

import { isWeekOver, normalizePlanPayload, type PlanSetupRequest, type RunPlan } from './plan';
import {
  normalizeLogResult,
  normalizeRun,
  normalizeRunSummary,
  normalizeShoe,
  type RoutePoint,
  type Run,
  type RunLogRequest,
  type RunLogResult,
  type RunSummary,
  type Shoe,
} from './records';

export type RunningPart = 'runs' | 'summary' | 'plan' | 'shoes';

interface KnownRunning extends RunPlan {
  /** Newest first. */
  runs: Run[];
  summary: RunSummary | null;
  shoes: Shoe[];
  /** Runs that are being deleted. They stay in the list until the server has confirmed it. */
  leaving: readonly string[];
  /** What the server has answered, if only as the device keeps it. Until then nobody knows that there is nothing. */
  known: Record<RunningPart, boolean>;
}

interface RunningState extends KnownRunning {
  /** `fetchRuns` is under way. */
  isLoading: boolean;
  /** What was asked for in vain and isn't known from earlier either. */
  failed: Record<RunningPart, boolean>;
}

/** All reject when the server refuses or doesn't answer; a load only when the device keeps no answer either. */
interface RunningActions {
  fetchRuns(days?: number): Promise<void>;
  fetchSummary(): Promise<void>;
  fetchShoes(): Promise<void>;
  fetchPlan(): Promise<void>;
  /**
   * A repeated try with the same request saves nothing twice. Give a `key` where the app may be restarted between two
   * tries.
   */
  logRun(request: RunLogRequest, key?: string): Promise<RunLogResult>;
  saveRunRoute(runId: string, route: RoutePoint[], splits?: number[]): Promise<void>;
  deleteRun(runId: string): Promise<void>;
  createShoe(name: string): Promise<void>;
  retireShoe(shoeId: string, retired: boolean): Promise<void>;
  setupPlan(request: PlanSetupRequest): Promise<void>;
  planCheckIn(): Promise<void>;
  disablePlan(): Promise<void>;
  undoPlanChange(): Promise<void>;
  applyPaceInsight(accept: boolean): Promise<void>;
  /** Makes the session of that day easy, or brings it back; whichever the runner doesn't see now. */
  toggleNotFeeling100(day: LocalDate): Promise<void>;
}

const RUNS = '/api/running/runs/';
const SUMMARY = `${RUNS}summary/`;
const SHOES = '/api/running/shoes/';
const PLAN = '/api/running/plan/';

/** A request that hangs would hold up the next try. */
const SAVE_TIMEOUT_MS = 30_000;

/** The device keeps one plan, whatever day it was asked for: yesterday's shows today's session as well. */
const planKey = () => cacheKeyForRequest(PLAN);

const noPart: Record<RunningPart, boolean> = { runs: false, summary: false, plan: false, shoes: false };
const nothing: KnownRunning = {
  runs: [],
  summary: null,
  goal: null,
  planWeek: null,
  canUndo: false,
  shoes: [],
  leaving: [],
  known: noPart,
};

const withRuns = (saved: KnownRunning, runs: Run[]): KnownRunning => ({
  ...saved,
  runs: reuseEqual(saved.runs, runs),
  known: { ...saved.known, runs: true },
});

const withPlan = (saved: KnownRunning, answer: unknown): KnownRunning => {
  const { goal, planWeek, canUndo } = normalizePlanPayload(answer);
  const [sameGoal, sameWeek] = reuseEqual([saved.goal, saved.planWeek], [goal, planWeek]) as [
    typeof goal,
    typeof planWeek,
  ];
  return { ...saved, goal: sameGoal, planWeek: sameWeek, canUndo, known: { ...saved.known, plan: true } };
};

function withLoggedRun(saved: KnownRunning, { run, merged }: RunLogResult): KnownRunning {
  const isListed = merged && saved.runs.some(({ id }) => id === run.id);
  return withRuns(saved, isListed ? saved.runs.map((one) => (one.id === run.id ? run : one)) : [run, ...saved.runs]);
}

/**
 * The viewer's runs, statistics, plan and shoes. Nothing shows before the server has confirmed it, and an answer that a
 * change has overtaken is asked for again, since a saved run concerns them all.
 */
export const useRunningStore = createAccountStore<RunningState, RunningActions>(
  { ...nothing, isLoading: false, failed: noPart },
  ({ get, set }) => {
    const copy = createEditedCopy<KnownRunning>(nothing, set);
    const once = createOnce();
    let loads = 0;

    const isMissing = (part: RunningPart) => {
      const { known, planWeek } = get();
      // Last week's plan, which the device has kept, says nothing about this one.
      return !known[part] || (part === 'plan' && planWeek !== null && isWeekOver(planWeek));
    };
    const load = async (
      part: RunningPart,
      path: string,
      params: Partial<Record<string, string | number>>,
      accept: typeof withPlan,
      name = cacheKeyForRequest(path, params),
    ) => {
      const mark = (hasFailed: boolean) => set({ failed: { ...get().failed, [part]: hasFailed } });
      const ask = async () => (await client.get(path, { params })).data;
      mark(false);
      try {
        return await copy.load({ name, ask, ttlMs: CACHE_TTL.day }, accept);
      } finally {
        mark(isMissing(part));
      }
    };
    const edit = <Answer>(
      subject: 'runs' | 'plan' | 'shoes',
      save: () => Promise<Answer>,
      accept: (saved: KnownRunning, answer: Answer) => KnownRunning,
    ) => copy.edit({ subject, change: (shown) => shown, save, accept });
    const changePlan = async (action: string, body?: object) => {
      const key = planKey();
      const answer = await edit('plan', async () => (await client.post(`${PLAN}${action}/`, body)).data, withPlan);
      keep(key, answer, CACHE_TTL.day);
    };
    /** A change of the plan failed, and nobody knows whether the server has made it. */
    let isPlanUnsure = false;
    const fetchPlan = async () => {
      const { fetched } = await load('plan', PLAN, { date: localToday() }, withPlan, planKey());
      if (fetched) isPlanUnsure = false;
    };
    const pathOf = (runId: string) => `${RUNS}${encodeURIComponent(runId)}/`;

    return {
      async fetchRuns(days) {
        loads += 1;
        set({ isLoading: true });
        try {
          await load('runs', RUNS, days ? { days } : {}, (saved, answer) =>
            withRuns(saved, extractResults(answer).map(normalizeRun)),
          );
        } finally {
          loads -= 1;
          if (loads === 0) set({ isLoading: false });
        }
      },

      async fetchSummary() {
        await load('summary', SUMMARY, {}, (saved, answer) => ({
          ...saved,
          summary: normalizeRunSummary(answer),
          known: { ...saved.known, summary: true },
        }));
      },

      async fetchShoes() {
        await load('shoes', SHOES, {}, (saved, answer) => ({
          ...saved,
          shoes: reuseEqual(saved.shoes, extractResults(answer).map(normalizeShoe)),
          known: { ...saved.known, shoes: true },
        }));
      },

      fetchPlan,

      logRun: (request, key) => {
        const post = async (options: object) =>
          normalizeLogResult((await client.post(RUNS, request, { ...options, timeout: SAVE_TIMEOUT_MS })).data);
        const send = () => (key ? post({ headers: { 'Idempotency-Key': key } }) : once(request, post));
        return edit('runs', send, withLoggedRun);
      },

      async saveRunRoute(runId, route, splits = []) {
        const body = splits.length > 0 ? { route, splits } : { route };
        const save = async () =>
          normalizeRun((await client.patch(pathOf(runId), body, { timeout: SAVE_TIMEOUT_MS })).data);
        await edit('runs', save, (saved, run) =>
          withRuns(
            saved,
            saved.runs.map((one) => (one.id === runId ? run : one)),
          ),
        );
      },

      async deleteRun(runId) {
        await copy.edit({
          subject: 'runs',
          change: (shown) => ({ ...shown, leaving: [...shown.leaving, runId] }),
          save: () => client.delete(pathOf(runId)),
          accept: (saved) =>
            withRuns(
              saved,
              saved.runs.filter(({ id }) => id !== runId),
            ),
        });
      },

      async createShoe(name) {
        const create = (options: object) => client.post(SHOES, { name }, options);
        await edit(
          'shoes',
          async () => (await once({ shoe: name }, create)).data,
          (saved, answer) => ({
            ...saved,
            shoes: [...saved.shoes, { ...normalizeShoe(answer), retired: false, total_km: 0 }],
          }),
        );
      },

      async retireShoe(shoeId, retired) {
        await edit(
          'shoes',
          () => client.patch(`${SHOES}${encodeURIComponent(shoeId)}/`, { retired }),
          (saved) => ({
            ...saved,
            shoes: saved.shoes.map((shoe) => (shoe.id === shoeId ? { ...shoe, retired } : shoe)),
          }),
        );
      },

      setupPlan: (request) => changePlan('setup', { ...request, client_date: localToday() }),
      planCheckIn: () => changePlan('check-in', { client_date: localToday() }),
      disablePlan: () => changePlan('disable', { client_date: localToday() }),
      undoPlanChange: () => changePlan('undo'),
      applyPaceInsight: (accept) => changePlan('pace-insight', { accept, client_date: localToday() }),

      async toggleNotFeeling100(day) {
        const isSwapped = () => Boolean(get().planWeek?.schedule.find((session) => session.day === day)?.swapped);
        const wanted = !isSwapped();
        if (isPlanUnsure) {
          await fetchPlan();
          if (isPlanUnsure) throw new Error('The plan could not be read.');
          if (isSwapped() === wanted) return;
        }
        try {
          await changePlan('not-100', { day, client_date: localToday() });
        } catch (error) {
          isPlanUnsure = true;
          await fetchPlan().catch(() => {});
          throw error;
        }
      },
    };
  },
);

import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep } from '@/core/cache/readThrough';
import { createChangeOnce } from '@/core/api/changeOnce';
import { ApiRequestError, client } from '@/core/api/client';
import { persist } from '@/core/api/persist';
import { localToday, type LocalDate } from '@/core/localDate';

import type { KnownRunning } from './known';
import type { PlanSetupRequest } from './plan';

export interface PlanActions {
  fetchPlan(): Promise<void>;
  setupPlan(request: PlanSetupRequest): Promise<void>;
  planCheckIn(): Promise<void>;
  disablePlan(): Promise<void>;
  undoPlanChange(): Promise<void>;
  applyPaceInsight(accept: boolean): Promise<void>;
  /** Makes the session of that day easy, or brings it back; whichever the runner doesn't see now. */
  toggleNotFeeling100(day: LocalDate): Promise<void>;
}

interface PlanAccess {
  get(): KnownRunning;
  /** Both bring the plan that the server answers with to the store. */
  load(question: { path: string; ask(): Promise<unknown> }): Promise<{ fetched: boolean }>;
  edit(save: () => Promise<unknown>): Promise<unknown>;
}

const PLAN = '/api/running/plan/';

/** The device keeps one plan, whatever day it was asked for: yesterday's shows today's session as well. */
const planKey = () => cacheKeyForRequest(PLAN);

/** Reads the viewer's plan, and changes it. */
export function createPlanActions({ get, load, edit }: PlanAccess): PlanActions {
  const changePlan = async (action: string, body?: object) => {
    const key = planKey();
    const answer = await edit(async () => (await client.post(`${PLAN}${action}/`, body)).data);
    keep(key, answer, CACHE_TTL.day);
  };
  const changeOnce = createChangeOnce();
  const readPlan = async () => {
    const ask = async (): Promise<unknown> => (await client.get(PLAN, { params: { date: localToday() } })).data;
    return load({ path: PLAN, ask });
  };
  /** For `isMade`: whether the server's plan, read anew, is as the viewer wants it. */
  const isPlan = (asWanted: () => boolean) => async () => {
    const { fetched } = await readPlan();
    if (!fetched) throw new ApiRequestError('The plan could not be read.');
    return asWanted();
  };

  return {
    async fetchPlan() {
      await readPlan();
    },
    setupPlan: (request) => persist(() => changePlan('setup', { ...request, client_date: localToday() })),
    planCheckIn: () => persist(() => changePlan('check-in', { client_date: localToday() })),
    disablePlan: () =>
      changeOnce('disable', {
        change: () => changePlan('disable', { client_date: localToday() }),
        isMade: isPlan(() => get().goal?.enabled === false),
      }),
    undoPlanChange: () =>
      changeOnce('undo', { change: () => changePlan('undo'), isMade: isPlan(() => !get().canUndo) }),
    applyPaceInsight: (accept) =>
      changeOnce('pace-insight', {
        change: () => changePlan('pace-insight', { accept, client_date: localToday() }),
        isMade: isPlan(() => (get().planWeek?.paceInsight?.status ?? 'on_point') === 'on_point'),
      }),

    async toggleNotFeeling100(day) {
      const isSwapped = () => Boolean(get().planWeek?.schedule.find((session) => session.day === day)?.swapped);
      const wanted = !isSwapped();
      const isMade = isPlan(() => isSwapped() === wanted);
      // It goes back and forth: what another phone has done already would be undone.
      if (await isMade()) return;
      await changeOnce(`not-100 ${day}`, {
        change: () => changePlan('not-100', { day, client_date: localToday() }),
        isMade,
      });
    },
  };
}

import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep } from '@/core/cache/readThrough';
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
  /** A change of the plan failed, and nobody knows whether the server has made it. */
  let isPlanUnsure = false;
  const fetchPlan = async () => {
    const ask = async (): Promise<unknown> => (await client.get(PLAN, { params: { date: localToday() } })).data;
    const { fetched } = await load({ path: PLAN, ask });
    if (fetched) isPlanUnsure = false;
  };

  /**
   * For what a server refuses to do twice, or would do once more. When a try fails, the plan says whether that one, or
   * another phone, has made the change.
   */
  const changeOnce = async (change: () => Promise<void>, isMade: () => boolean) => {
    if (isPlanUnsure) {
      await fetchPlan();
      if (isPlanUnsure) throw new ApiRequestError('The plan could not be read.');
      if (isMade()) return;
    }
    try {
      await change();
    } catch (error) {
      isPlanUnsure = true;
      await fetchPlan().catch(() => {});
      if (isPlanUnsure || !isMade()) throw error;
    }
  };

  return {
    fetchPlan,
    setupPlan: (request) => persist(() => changePlan('setup', { ...request, client_date: localToday() })),
    planCheckIn: () => persist(() => changePlan('check-in', { client_date: localToday() })),
    disablePlan: () =>
      changeOnce(
        () => persist(() => changePlan('disable', { client_date: localToday() })),
        () => get().goal?.enabled === false,
      ),
    undoPlanChange: () =>
      changeOnce(
        () => changePlan('undo'),
        () => !get().canUndo,
      ),
    applyPaceInsight: (accept) =>
      changeOnce(
        () => changePlan('pace-insight', { accept, client_date: localToday() }),
        () => (get().planWeek?.paceInsight?.status ?? 'on_point') === 'on_point',
      ),

    async toggleNotFeeling100(day) {
      const isSwapped = () => Boolean(get().planWeek?.schedule.find((session) => session.day === day)?.swapped);
      const wanted = !isSwapped();
      // It goes back and forth: what another phone has done already would be undone.
      isPlanUnsure = true;
      await changeOnce(
        () => changePlan('not-100', { day, client_date: localToday() }),
        () => isSwapped() === wanted,
      );
    },
  };
}

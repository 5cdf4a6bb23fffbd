import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest } from '@/core/cache/jsonCache';
import { readThrough } from '@/core/cache/readThrough';
import { client } from '@/core/client';

import type { ActivePlan, CoachSearchResult } from './records';

const SHORTEST_QUERY = 2;
const PLAN_PATH = '/api/coaching/my-plan/';

interface CoachingState {
  /** Null also where it can't be loaded. */
  activePlan: ActivePlan | null;
}

interface CoachingActions {
  /** Coaches by user name. Also answers somebody who is still signing up. */
  findCoaches(query: string): Promise<CoachSearchResult[]>;
  /** Asks a coach to take the viewer as a client. */
  linkByUsername(coachUsername: string): Promise<void>;
  /** Never rejects. */
  loadActivePlan(): Promise<void>;
  /** Makes a workout from a day of the plan, and gives its id. */
  logPlanDay(dayId: string): Promise<string>;
}

export const useCoachingStore = createAccountStore<CoachingState, CoachingActions>({ activePlan: null }, ({ set }) => ({
  findCoaches: async (query) => {
    if (query.length < SHORTEST_QUERY) return [];
    const answer = await client.get<CoachSearchResult[]>('/api/coaching/find-coach/', { params: { q: query } });
    return answer.data;
  },
  linkByUsername: async (coachUsername) => {
    await client.post('/api/coaching/link-by-username/', { coach_username: coachUsername });
  },
  loadActivePlan: async () => {
    try {
      await readThrough({
        key: cacheKeyForRequest(PLAN_PATH),
        fetcher: async () => (await client.get<Partial<ActivePlan> | null>(PLAN_PATH)).data,
        // Somebody without a coach gets an answer without a plan.
        onData: (answer) => set({ activePlan: answer?.planDetail ? { planDetail: answer.planDetail } : null }),
      });
    } catch {
      set({ activePlan: null });
    }
  },
  logPlanDay: async (dayId) => {
    const { data } = await client.post<{ workoutId: string | number }>(
      `/api/coaching/plan-days/${encodeURIComponent(dayId)}/log/`,
    );
    return String(data.workoutId);
  },
}));

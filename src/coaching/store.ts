import { createAccountStore } from '@/core/accountStore';
import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep, readThrough } from '@/core/cache/readThrough';
import { client } from '@/core/client';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { logFailure } from '@/core/logFailure';

import { COACH_PROFILE_PATH, type CoachMode, fetchCoachProfile, queueCoachMode } from './coachMode';
import { type ActivePlan, coachProfileFrom, type CoachProfile, type CoachSearchResult } from './records';

const SHORTEST_QUERY = 2;
const PLAN_PATH = '/api/coaching/my-plan/';

interface CoachingState extends CoachMode {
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
  /** Never rejects: without an answer the profile stays as it is known. */
  loadMyCoachProfile(): Promise<void>;
  /** Makes the viewer a coach. */
  generateCoachingId(): Promise<CoachProfile>;
  /** Shows at once, and reaches the server as soon as it can. */
  setCoachAcceptingClients(isAccepting: boolean): Promise<void>;
}

export const useCoachingStore = createAccountStore<CoachingState, CoachingActions>(
  { activePlan: null, myCoachProfile: null },
  ({ get, set, isCurrent }) => {
    const coachMode = createEditedCopy<CoachMode>({ myCoachProfile: null }, set, {
      isCurrent,
      actions: [queueCoachMode],
    });
    return {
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

      loadMyCoachProfile: async () => {
        try {
          const { error } = await coachMode.load(
            { name: cacheKeyForRequest(COACH_PROFILE_PATH), ask: fetchCoachProfile },
            (_, answer) => ({ myCoachProfile: answer && coachProfileFrom(answer) }),
          );
          if (error) throw error;
        } catch (error) {
          logFailure('Failed to load the coach profile', error);
        }
      },
      generateCoachingId: async () => {
        const key = cacheKeyForRequest(COACH_PROFILE_PATH);
        const answer = await coachMode.edit({
          subject: 'coachProfile',
          change: (shown) => shown,
          save: async () => (await client.post<object>(COACH_PROFILE_PATH)).data,
          accept: (_, made) => ({ myCoachProfile: coachProfileFrom(made) }),
        });
        keep(key, answer, CACHE_TTL.medium);
        return coachProfileFrom(answer);
      },
      setCoachAcceptingClients: async (isAccepting) => {
        await queueCoachMode({ desired: isAccepting, baseline: get().myCoachProfile?.isAcceptingClients ?? false });
      },
    };
  },
);

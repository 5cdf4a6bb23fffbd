/*
 * Reads the viewer's coach profile and queues the switch that opens or closes it to new clients.
 * The switch changes the store's profile first by its own guess and then by the server's answer.
 * That answer is also kept under the cache key of the profile request, so both speak of one
 * record.
 */
import { cacheKeyForRequest, CACHE_TTL } from '@/core/cache/jsonCache';
import { keep } from '@/core/cache/readThrough';
import { ApiRequestError, client } from '@/core/client';
import { defineAction } from '@/core/queue/defineAction';

import { coachProfileFrom, type CoachProfile } from './records';

export const COACH_PROFILE_PATH = '/api/coaching/profile/';
const NOT_FOUND = 404;

export interface CoachMode {
  /** Null for somebody who coaches nobody, and until it is known. */
  myCoachProfile: CoachProfile | null;
}

/** Null for somebody who coaches nobody. */
export async function fetchCoachProfile(): Promise<object | null> {
  try {
    return (await client.get<object>(COACH_PROFILE_PATH)).data;
  } catch (error) {
    // A 404 is the ordinary answer for somebody without a profile; other errors go on, so a failed
    // request is never taken for "no coach".
    if (error instanceof ApiRequestError && error.response?.status === NOT_FOUND) return null;
    throw error;
  }
}

interface CoachModeChange {
  /** Whether new clients may come. */
  desired: boolean;
  baseline: boolean;
}

export const queueCoachMode = defineAction<CoachModeChange, CoachMode, object>('coaching.coach-mode', {
  strategy: 'toggle',
  dedupeKey: () => 'coaching.coach-mode',
  // Null stays null: without a profile there is nothing to switch.
  change: ({ myCoachProfile }, { desired }) => ({
    myCoachProfile: myCoachProfile && { ...myCoachProfile, isAcceptingClients: desired },
  }),
  reconcile: (_, answer) => ({ myCoachProfile: coachProfileFrom(answer) }),
  async send({ desired }) {
    const key = cacheKeyForRequest(COACH_PROFILE_PATH);
    const { data } = await client.post<object>('/api/coaching/toggle-coach-mode/', { is_accepting_clients: desired });
    keep(key, data, CACHE_TTL.medium);
    return data;
  },
});

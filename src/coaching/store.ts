import { createAccountStore } from '@/core/accountStore';
import { client } from '@/core/client';

import type { CoachSearchResult } from './records';

const SHORTEST_QUERY = 2;

interface CoachingActions {
  /** Coaches by user name. Also answers somebody who is still signing up. */
  findCoaches(query: string): Promise<CoachSearchResult[]>;
  /** Asks a coach to take the viewer as a client. */
  linkByUsername(coachUsername: string): Promise<void>;
}

export const useCoachingStore = createAccountStore<object, CoachingActions>({}, () => ({
  findCoaches: async (query) => {
    if (query.length < SHORTEST_QUERY) return [];
    const answer = await client.get<CoachSearchResult[]>('/api/coaching/find-coach/', { params: { q: query } });
    return answer.data;
  },
  linkByUsername: async (coachUsername) => {
    await client.post('/api/coaching/link-by-username/', { coach_username: coachUsername });
  },
}));

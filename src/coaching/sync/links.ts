import type { AccountStoreAccess } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { eachOf } from '@/core/api/paging';

import { coachProfileFrom, coachSearchResultFrom } from '../records';
import type { AnswersSync } from './answers';
import { queueCoachMode } from './coachMode';
import { PATIENCE } from './sources';
import type { CoachingStore, LinkActions } from './types';

const SHORTEST_QUERY = 2;

/** Who coaches whom. */
export function createLinks({ get }: AccountStoreAccess<CoachingStore>, { load, write }: AnswersSync): LinkActions {
  return {
    generateCoachingId: () =>
      write({
        subject: 'profile',
        send: async () =>
          coachProfileFrom((await client.post<object>('/api/coaching/profile/', undefined, PATIENCE)).data),
        changes: (profile) => ({ myCoachProfile: () => profile }),
      }),

    async setCoachAcceptingClients(isAccepting) {
      await queueCoachMode({ desired: isAccepting, baseline: get().myCoachProfile?.isAcceptingClients ?? false });
    },

    async findCoaches(query) {
      if (query.length < SHORTEST_QUERY) return [];
      const { data } = await client.get('/api/coaching/find-coach/', { params: { q: query }, ...PATIENCE });
      return eachOf(data, coachSearchResultFrom);
    },

    async linkByUsername(coachUsername) {
      await client.post('/api/coaching/link-by-username/', { coach_username: coachUsername }, PATIENCE);
    },

    async respondToLink(linkId, action) {
      await write({
        subject: 'links',
        send: () => client.patch(`/api/coaching/link/${encodeURIComponent(linkId)}/`, { action }, PATIENCE),
        changes: () => ({
          clients: (clients) =>
            action === 'decline'
              ? clients.filter((link) => link.linkId !== linkId)
              : clients.map((link) => (link.linkId === linkId ? { ...link, status: 'active' } : link)),
        }),
      });
      void load('clients');
    },
  };
}

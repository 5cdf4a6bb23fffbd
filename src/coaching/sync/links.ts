import type { AccountStoreAccess } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { createChangeOnce } from '@/core/api/changeOnce';
import { eachOf } from '@/core/api/paging';
import { persist } from '@/core/api/persist';

import { clientLinkFrom, coachLinkFrom, coachProfileFrom, coachSearchResultFrom } from '../records';
import type { AnswersSync } from './answers';
import { queueCoachMode } from './coachMode';
import { PATIENCE, sources } from './sources';
import type { CoachingStore, LinkActions } from './types';

const SHORTEST_QUERY = 2;

const isSameName = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

/** Whether a coach has heard of the viewer's request. */
async function hasAsked(coachUsername: string): Promise<boolean> {
  const { data } = await client.get(sources.myCoaches.path, PATIENCE);
  const coach = eachOf(data, coachLinkFrom).find((link) => isSameName(link.coachUsername, coachUsername));
  return coach?.status === 'pending' || coach?.status === 'active';
}

/** Whether a request has got that answer already. */
async function hasAnswered(linkId: string, action: 'accept' | 'decline'): Promise<boolean> {
  const { data } = await client.get(sources.clients.path, PATIENCE);
  const link = eachOf(data, clientLinkFrom).find((one) => one.linkId === linkId);
  return action === 'accept' ? link?.status === 'active' : !link;
}

/** Who coaches whom. */
export function createLinks({ get }: AccountStoreAccess<CoachingStore>, { load, write }: AnswersSync): LinkActions {
  const changeOnce = createChangeOnce();

  return {
    generateCoachingId: () =>
      write({
        subject: 'profile',
        send: () =>
          persist(async () =>
            coachProfileFrom((await client.post<object>('/api/coaching/profile/', undefined, PATIENCE)).data),
          ),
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
      const body = { coach_username: coachUsername };
      await changeOnce(`link ${coachUsername}`, {
        change: () => client.post('/api/coaching/link-by-username/', body, PATIENCE),
        isMade: () => hasAsked(coachUsername),
      });
    },

    async respondToLink(linkId, action) {
      try {
        await write({
          subject: 'links',
          send: () =>
            changeOnce(`${action} ${linkId}`, {
              change: () => client.patch(`/api/coaching/link/${encodeURIComponent(linkId)}/`, { action }, PATIENCE),
              isMade: () => hasAnswered(linkId, action),
            }),
          changes: () => ({
            clients: (clients) =>
              action === 'decline'
                ? clients.filter((link) => link.linkId !== linkId)
                : clients.map((link) => (link.linkId === linkId ? { ...link, status: 'active' } : link)),
          }),
        });
      } finally {
        // Also after a refusal: another phone may have answered.
        void load('clients');
      }
    },
  };
}

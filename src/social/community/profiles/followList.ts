import { createScreenStore } from '@/core/accountStore';
import { ApiRequestError } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { logFailure } from '@/core/logFailure';
import { extractNext, extractResults, type PagedResponse } from '@/core/api/paging';
import type { ListAnswer } from '@/exercises/store';

import { mergePeople, noPeople, type People, peopleActions, type PeopleActions } from './people';
import { normalizeUser, userPath } from './records';

export type FollowListKind = 'followers' | 'following';

interface FollowList extends People {
  /** Whether an empty list means that there is nobody. */
  answer: ListAnswer | 'private';
  isLoading: boolean;
  isLoadingMore: boolean;
}

interface FollowListActions extends PeopleActions {
  /** The first page. Once it is there, the list goes on from where it is. */
  load(): Promise<void>;
  loadMore(): Promise<void>;
}

/** Who follows somebody, or whom they follow. For one opening of the list. */
export const createFollowList = (username: string, kind: FollowListKind) =>
  createScreenStore<FollowList, FollowListActions>(
    { ...noPeople, answer: 'none', isLoading: false, isLoadingMore: false },
    (access) => {
      const { get, set } = access;
      let nextPage: string | null = null;

      const addPage = async (address: string) => {
        const { data } = await client.get<PagedResponse<object>>(address);
        nextPage = extractNext(data);
        set(({ people }) => ({
          people: mergePeople(people, extractResults(data).map(normalizeUser)),
          answer: 'known',
        }));
      };

      return {
        ...peopleActions(access),

        async load() {
          if (!username || get().isLoading || get().answer === 'known') return;
          set({ isLoading: true });
          try {
            await addPage(`${userPath(username)}${kind}/`);
          } catch (error) {
            const isPrivate = error instanceof ApiRequestError && error.response?.status === 403;
            if (!isPrivate) logFailure(`Failed to load ${kind}`, error);
            set({ answer: isPrivate ? 'private' : 'failed' });
          }
          set({ isLoading: false });
        },

        async loadMore() {
          if (!nextPage || get().isLoadingMore) return;
          set({ isLoadingMore: true });
          try {
            await addPage(nextPage);
          } catch (error) {
            logFailure(`Failed to load more ${kind}`, error);
          }
          set({ isLoadingMore: false });
        },
      };
    },
  );

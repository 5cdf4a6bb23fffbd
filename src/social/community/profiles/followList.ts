/*
 * Builds a store that holds one list of people and grows it page by page. The first page and the
 * later ones both pass through addPage, which joins the people and moves the next address on. The
 * answer field decides whether load may run again and what an empty list means. Following people
 * in the list comes from peopleActions, which works on the same state.
 */
import { createScreenStore } from '@/core/accountStore';
import { isRefusedWith } from '@/core/api/apiRequest';
import { client } from '@/core/api/client';
import { isGone } from '@/core/api/deleteAt';
import { logFailure } from '@/core/logFailure';
import { joined, loadNextPage, pageOf } from '@/core/edits/growingList';
import type { ListAnswer } from '@/exercises/library';

import { noPeople, type People, peopleActions, type PeopleActions } from './people';
import { normalizeUser, userPath } from './records';

export type FollowListKind = 'followers' | 'following';

interface FollowList extends People {
  /** Whether an empty list means that there is nobody. */
  answer: ListAnswer | 'private' | 'gone';
  isLoading: boolean;
  isLoadingMore: boolean;
  hasFailedMore: boolean;
}

interface FollowListActions extends PeopleActions {
  /** The first page. Once it is there, the list goes on from where it is. */
  load(): Promise<void>;
  loadMore(): Promise<void>;
}

/** Who follows somebody, or whom they follow. For one opening of the list. */
export const createFollowList = (username: string, kind: FollowListKind) =>
  createScreenStore<FollowList, FollowListActions>(
    { ...noPeople, answer: 'none', isLoading: false, isLoadingMore: false, hasFailedMore: false },
    (access) => {
      const { get, set } = access;
      // Kept outside the state, so a change of it alone redraws nothing.
      let next: string | null = null;

      const addPage = async (address: string) => {
        const page = pageOf((await client.get<unknown>(address)).data, normalizeUser);
        next = page.next;
        // Joined by user name, since somebody can turn up on two pages when the list shifts
        // between requests.
        set(({ people }) => ({ people: joined(people, page.items, (one) => one.username), answer: 'known' }));
      };

      return {
        ...peopleActions(access),

        async load() {
          // 'private', 'gone' and 'failed' can be tried again; a known list is left as it is,
          // which keeps the later pages already loaded.
          if (!username || get().isLoading || get().answer === 'known') return;
          set({ isLoading: true });
          try {
            await addPage(`${userPath(username)}${kind}/`);
          } catch (error) {
            // A refusal or a missing person is an answer to show, so just the remaining errors are
            // logged.
            const answer = isRefusedWith(error, 403) ? 'private' : isGone(error) ? 'gone' : 'failed';
            if (answer === 'failed') logFailure(`Failed to load ${kind}`, error);
            set({ answer });
          }
          set({ isLoading: false });
        },

        loadMore: () =>
          loadNextPage({
            // A function, so that it reads the people and next of the moment it is called.
            list: () => ({ ...get(), items: get().people, next }),
            show: set,
            load: addPage,
            failure: `Failed to load more ${kind}`,
          }),
      };
    },
  );

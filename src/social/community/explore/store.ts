/*
 * Keeps the state of one search screen and sends its requests. Typing waits for a pause, while
 * submitting or changing the tab searches at once; all of them end in `search`, which asks for the
 * list of the current tab. They share one timer and one counter, so that only the newest search
 * may write its result. The actions on people work on the same state.
 */
import { createScreenStore } from '@/core/accountStore';
import { client } from '@/core/api/client';
import { logFailure } from '@/core/logFailure';
import { extractResults, type PagedResponse } from '@/core/api/paging';
import { type Exercise, normalizeExercise } from '@/exercises/records';

import { noPeople, type People, peopleActions, type PeopleActions } from '../profiles/people';
import { normalizeUser } from '../profiles/records';

export type ExploreTab = 'users' | 'exercises';

interface Explore extends People {
  /** As typed. */
  query: string;
  tab: ExploreTab;
  exercises: readonly Exercise[];
  /** From the first letter to the answer. */
  searching: boolean;
  /** Nobody has answered the last search. */
  hasFailed: boolean;
}

interface ExploreActions extends PeopleActions {
  /** Searches once somebody pauses in typing. */
  type(query: string): void;
  /** At once, on the tab that shows. */
  search(): Promise<void>;
  showTab(tab: ExploreTab): void;
}

/**
 * What a failed search for new words writes: it empties the list of its own tab and leaves the
 * other alone.
 */
const nothingFound = { users: { people: [] }, exercises: { exercises: [] } } satisfies Record<
  ExploreTab,
  Partial<Explore>
>;

const PAUSE_MS = 350;
const MOST_EXERCISES = 30;

const find = async (path: string, params: Record<string, string | number>) =>
  extractResults((await client.get<PagedResponse<object>>(path, { params })).data);

/** The search over everybody's people and exercises. For one screen. */
export const createExplore = () =>
  createScreenStore<Explore, ExploreActions>(
    { ...noPeople, query: '', tab: 'users', exercises: [], searching: false, hasFailed: false },
    (access) => {
      const { get, set } = access;
      let timer: ReturnType<typeof setTimeout> | undefined;
      /** What an earlier search finds is no answer to what stands there now. */
      let latest = 0;
      /** What was searched for when each list was found. */
      const foundBy = { users: '', exercises: '' };

      // Cancels a search that still waits and outdates one under way: a request that holds number
      // 3 is ignored once `latest` is 4.
      const startOver = () => {
        clearTimeout(timer);
        latest += 1;
      };

      const search = async () => {
        startOver();
        const { query: q, tab } = get();
        // Blank words send no request and empty both lists. The counter has moved by then, so a
        // late answer can't fill them again.
        if (!q.trim()) return set({ people: [], exercises: [], searching: false, hasFailed: false });
        const number = latest;
        set({ searching: true });
        try {
          const found: Partial<Explore> =
            tab === 'users'
              ? { people: (await find('/api/users/search/', { q })).map(normalizeUser) }
              : {
                  exercises: (await find('/api/exercises/suggest/', { q, limit: MOST_EXERCISES })).map(
                    normalizeExercise,
                  ),
                };
          if (number !== latest) return;
          // The words are noted when their list arrives, not when they are sent, because the
          // failure below compares against what was found.
          foundBy[tab] = q;
          set({ ...found, searching: false, hasFailed: false });
        } catch (error) {
          logFailure('The search failed', error);
          if (number !== latest) return;
          // If 'ana' was found and asking for it again fails, the list stays. If 'ben' fails after
          // it, the list is emptied.
          const isSame = foundBy[tab] === q;
          set({ ...(isSame ? {} : nothingFound[tab]), searching: false, hasFailed: true });
        }
      };

      return {
        ...peopleActions(access),
        search,

        type(query) {
          startOver();
          // Already true during the pause; otherwise the screen would report no results for words
          // that nobody has looked up yet.
          set({ query, searching: query.trim() !== '' });
          if (query.trim()) timer = setTimeout(() => void search(), PAUSE_MS);
          else void search();
        },
        showTab(tab) {
          if (tab === get().tab) return;
          // Must come before the search, which reads the tab from the state.
          set({ tab });
          void search();
        },
      };
    },
  );

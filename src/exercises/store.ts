import { deleteAt } from '@/core/api/deleteAt';
import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL, cacheKeyForRequest } from '@/core/cache/jsonCache';
import { keep, readKept, readThrough } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { logFailure } from '@/core/logFailure';
import { prefetchMediaCache } from '@/core/media/mediaCache';
import { extractNext, extractResults, loadedBelow, type PagedResponse } from '@/core/api/paging';

import { forgetExerciseMedia, isAccessLossError } from './accessLoss';
import { deletionImpactFrom, type ExerciseDeletionImpact } from './deletionImpact';
import { type Exercise, mergeById, normalizeExercise } from './records';

export type ExerciseListName = 'exercises' | 'myExercises' | 'publicExercises' | 'suggestedExercises';

export type ListAnswer = 'none' | 'known' | 'failed';

interface ExerciseState {
  /** Exercises that were asked for one by one. */
  exercises: Exercise[];
  /** The viewer's own. */
  myExercises: Exercise[];
  publicExercises: Exercise[];
  suggestedExercises: Exercise[];
  /** The trimmed query of the latest suggestions. */
  suggestedExercisesQuery: string;
  /** Where the list goes on; null at its end. */
  myExercisesNextPage: string | null;
  publicExercisesNextPage: string | null;
  isLoadingMyExercises: boolean;
  isLoadingPublicExercises: boolean;
  isLoadingSuggestedExercises: boolean;
  isLoadingMoreMyExercises: boolean;
  isLoadingMorePublicExercises: boolean;
  /** Whether an empty list means that there are none: no answer yet, an answer, or none to be had. */
  myExercisesAnswer: ListAnswer;
  publicExercisesAnswer: ListAnswer;
  suggestedExercisesAnswer: ListAnswer;
}

/** None of the loading actions rejects. */
interface ExerciseActions {
  /** The first page anew. Pages that were loaded below it stay, unless the list is to begin `afresh`. */
  fetchMyExercises(options?: { afresh?: boolean }): Promise<void>;
  fetchPublicExercises(): Promise<void>;
  fetchMoreMyExercises(): Promise<void>;
  fetchMorePublicExercises(): Promise<void>;
  fetchSuggestedExercises(query: string | null | undefined): Promise<void>;
  clearSuggestedExercises(): void;
  /**
   * Brings the exercise into the named lists. Null when it can't be loaded; it leaves them only when the server has it no
   * longer, or not for this viewer.
   */
  fetchExerciseById(id: string | number, lists?: readonly ExerciseListName[]): Promise<Exercise | null>;
  /** Rejects when the server can't tell. */
  fetchDeletionImpact(id: string): Promise<ExerciseDeletionImpact>;
  /** Rejects when the server refuses, as it does with copies in use unless they are to go `everywhere`. */
  deleteExercise(id: string, options?: { everywhere?: boolean }): Promise<void>;
}

type Answer = PagedResponse<object>;

const OWN_PATH = '/api/exercises/?mine=true';
const PUBLIC_PATH = '/api/exercises/?public=true';
const SUGGESTIONS_PATH = '/api/exercises/suggest/';
const SHORTEST_QUERY = 2;
const SUGGESTIONS = 24;
const pathOf = (id: string | number) => `/api/exercises/${encodeURIComponent(id)}/`;

const initial: ExerciseState = {
  exercises: [],
  myExercises: [],
  publicExercises: [],
  suggestedExercises: [],
  suggestedExercisesQuery: '',
  myExercisesNextPage: null,
  publicExercisesNextPage: null,
  isLoadingMyExercises: false,
  isLoadingPublicExercises: false,
  isLoadingSuggestedExercises: false,
  isLoadingMoreMyExercises: false,
  isLoadingMorePublicExercises: false,
  myExercisesAnswer: 'none',
  publicExercisesAnswer: 'none',
  suggestedExercisesAnswer: 'none',
};

/** Pictures that are about to be shown. */
const warmThumbnails = (exercises: readonly Exercise[], limit: number) =>
  void prefetchMediaCache(
    exercises.map(({ thumbnailSmallUrl }) => thumbnailSmallUrl),
    { limit },
  );

export const useExerciseStore = createAccountStore<ExerciseState, ExerciseActions>(
  initial,
  ({ get, set, isCurrent }) => {
    /** Deleted exercises, which an answer that was on its way meanwhile must not bring back. */
    const deleted = new Set<string>();
    let suggestions = 0;

    const exercisesOf = (answer: Answer): Exercise[] =>
      extractResults(answer)
        .map(normalizeExercise)
        .filter(({ id }) => !deleted.has(id));

    const request = async <Data extends object>(path: string) => (await client.get<Data>(path)).data;

    const requestAndKeep = async <Data extends object>(path: string, ttlMs: number) => {
      const key = cacheKeyForRequest(path);
      const answer = await request<Data>(path);
      keep(key, answer, ttlMs);
      return answer;
    };

    const changeEvery = (lists: readonly ExerciseListName[], change: (list: Exercise[]) => Exercise[]) =>
      set((store) => Object.fromEntries(lists.map((list) => [list, change(store[list])])));

    /** The list and its next page, once its first one was loaded anew. */
    const renewed = (answer: Answer, known: readonly Exercise[], knownNext: string | null) => {
      const firstPage = exercisesOf(answer);
      const next = extractNext(answer);
      const below = next ? loadedBelow(firstPage, known) : [];
      return { list: [...firstPage, ...below], next: below.length > 0 ? knownNext : next };
    };

    const showOwn = (answer: Answer, afresh: boolean) => {
      set(({ myExercises, myExercisesNextPage }) => {
        const { list, next } = renewed(answer, afresh ? [] : myExercises, myExercisesNextPage);
        return { myExercises: list, myExercisesNextPage: next, myExercisesAnswer: 'known' };
      });
      warmThumbnails(get().myExercises, 4);
    };

    const showPublic = (answer: Answer) => {
      set(({ publicExercises, publicExercisesNextPage }) => {
        const { list, next } = renewed(answer, publicExercises, publicExercisesNextPage);
        return { publicExercises: list, publicExercisesNextPage: next, publicExercisesAnswer: 'known' };
      });
      if (isCurrent()) warmThumbnails(get().publicExercises, 4);
    };

    const fetchMore = async (
      list: 'myExercises' | 'publicExercises',
      nextPage: 'myExercisesNextPage' | 'publicExercisesNextPage',
      isLoading: 'isLoadingMoreMyExercises' | 'isLoadingMorePublicExercises',
    ) => {
      const { [nextPage]: address, [isLoading]: isRunning } = get();
      if (!address || isRunning) return;
      set({ [isLoading]: true });
      try {
        const answer = await request<Answer>(address);
        // Otherwise the list has begun anew, and goes on elsewhere.
        if (get()[nextPage] === address) {
          set({ [list]: mergeById(get()[list], exercisesOf(answer)), [nextPage]: extractNext(answer) });
        }
      } catch (error) {
        logFailure(`Failed to load more for ${list}`, error);
      } finally {
        set({ [isLoading]: false });
      }
    };

    return {
      fetchMyExercises: async ({ afresh = false } = {}) => {
        if (get().isLoadingMyExercises) return;
        set({ isLoadingMyExercises: true });
        try {
          const { error } = await readThrough<Answer>({
            key: cacheKeyForRequest(OWN_PATH),
            fetcher: () => request(OWN_PATH),
            onData: (answer, { fromCache }) => {
              // What the store has from the server is never older than what the device keeps.
              if (!fromCache || get().myExercisesAnswer !== 'known') showOwn(answer, afresh);
            },
          });
          if (error) throw error;
        } catch (error) {
          logFailure('Failed to fetch myExercises', error);
        } finally {
          set(({ myExercisesAnswer: answer }) => ({
            isLoadingMyExercises: false,
            myExercisesAnswer: answer === 'known' ? answer : 'failed',
          }));
        }
      },

      fetchPublicExercises: async () => {
        if (get().isLoadingPublicExercises) return;
        set({ isLoadingPublicExercises: true });
        try {
          showPublic(await requestAndKeep<Answer>(PUBLIC_PATH, CACHE_TTL.medium));
        } catch (error) {
          logFailure('Failed to fetch publicExercises', error);
        } finally {
          set(({ publicExercisesAnswer: answer }) => ({
            isLoadingPublicExercises: false,
            publicExercisesAnswer: answer === 'known' ? answer : 'failed',
          }));
        }
      },

      fetchMoreMyExercises: () => fetchMore('myExercises', 'myExercisesNextPage', 'isLoadingMoreMyExercises'),
      fetchMorePublicExercises: () =>
        fetchMore('publicExercises', 'publicExercisesNextPage', 'isLoadingMorePublicExercises'),

      fetchSuggestedExercises: async (query) => {
        const q = (query ?? '').trim();
        const number = ++suggestions;
        const isLatest = () => number === suggestions;
        const isSearch = q.length >= SHORTEST_QUERY;
        set({ suggestedExercisesQuery: q, isLoadingSuggestedExercises: isSearch });
        if (!isSearch) return set({ suggestedExercises: [] });

        const params = { q, limit: SUGGESTIONS };
        let isShown = false;
        try {
          const { error } = await readThrough<Answer>({
            key: cacheKeyForRequest(SUGGESTIONS_PATH, params),
            ttlMs: CACHE_TTL.short,
            fetcher: async () => (await client.get<Answer>(SUGGESTIONS_PATH, { params })).data,
            onData: (answer, { fromCache, stale }) => {
              if (!isLatest() || (fromCache && stale)) return;
              isShown = true;
              set({ suggestedExercises: exercisesOf(answer) });
            },
          });
          if (error) throw error;
        } catch (error) {
          logFailure('Failed to fetch suggestedExercises', error);
        }
        if (!isLatest()) return;
        if (!isShown) set({ suggestedExercises: [] });
        set({ isLoadingSuggestedExercises: false, suggestedExercisesAnswer: isShown ? 'known' : 'failed' });
      },

      clearSuggestedExercises: () => {
        suggestions += 1;
        set({ suggestedExercises: [], suggestedExercisesQuery: '', isLoadingSuggestedExercises: false });
      },

      fetchExerciseById: async (id, lists = ['exercises']) => {
        try {
          const exercise = normalizeExercise(await requestAndKeep(pathOf(id), CACHE_TTL.long));
          if (!isCurrent()) return null;
          warmThumbnails([exercise], 1);
          changeEvery(lists, (list) => mergeById(list, [exercise]));
          return exercise;
        } catch (error) {
          logFailure(`Failed to fetch exercise ${id}`, error);
          if (isAccessLossError(error) && isCurrent()) {
            const isLost = (exercise: Exercise) => exercise.id === String(id);
            const kept = await readKept<object>(cacheKeyForRequest(pathOf(id)));
            const known = [...lists.flatMap((list) => get()[list]), normalizeExercise(kept?.value ?? {})].filter(
              isLost,
            );
            changeEvery(lists, (list) => list.filter((exercise) => !isLost(exercise)));
            await forgetExerciseMedia(String(id), known);
          }
          return null;
        }
      },

      fetchDeletionImpact: async (id) => deletionImpactFrom(await request(`${pathOf(id)}deletion-impact/`)),

      deleteExercise: async (id, { everywhere } = {}) => {
        await deleteAt(pathOf(id), { params: { delete_everywhere: everywhere || undefined } });
        deleted.add(id);
        changeEvery(['exercises', 'myExercises', 'publicExercises', 'suggestedExercises'], (list) =>
          list.filter((exercise) => exercise.id !== id),
        );
        if (isCurrent()) void get().fetchMyExercises();
      },
    };
  },
);

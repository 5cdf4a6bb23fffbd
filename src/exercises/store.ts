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
import { createRecentChanges } from './recentChanges';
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
  /**
   * The first page anew. Pages that were loaded below it stay, unless the list is to begin `afresh`. Say `isChanged` when
   * there is something new at the server: an answer that is on its way may lack it.
   */
  fetchMyExercises(options?: { afresh?: boolean; isChanged?: boolean }): Promise<void>;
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
  /** In every list, without telling the server: the caller does, and says whether it `isOnItsWay` there. */
  showChange(id: string, fields: Partial<Exercise>, isOnItsWay: boolean): void;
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
    const changes = createRecentChanges();

    const exercisesOf = (answer: Answer, askedAt: number): Exercise[] =>
      extractResults(answer)
        .map((exercise) => changes.over(normalizeExercise(exercise), askedAt))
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
    const renewed = (answer: Answer, askedAt: number, known: readonly Exercise[], knownNext: string | null) => {
      const firstPage = exercisesOf(answer, askedAt);
      const next = extractNext(answer);
      const below = next ? loadedBelow(firstPage, known) : [];
      return { list: [...firstPage, ...below], next: below.length > 0 ? knownNext : next };
    };

    const showOwn = (answer: Answer, askedAt: number, afresh: boolean) => {
      set(({ myExercises, myExercisesNextPage }) => {
        const { list, next } = renewed(answer, askedAt, afresh ? [] : myExercises, myExercisesNextPage);
        return { myExercises: list, myExercisesNextPage: next, myExercisesAnswer: 'known' };
      });
      warmThumbnails(get().myExercises, 4);
    };

    const showPublic = (answer: Answer, askedAt: number) => {
      set(({ publicExercises, publicExercisesNextPage }) => {
        const { list, next } = renewed(answer, askedAt, publicExercises, publicExercisesNextPage);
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
      const askedAt = changes.now();
      try {
        const answer = await request<Answer>(address);
        // Otherwise the list has begun anew, and goes on elsewhere.
        if (get()[nextPage] === address) {
          set({ [list]: mergeById(get()[list], exercisesOf(answer, askedAt)), [nextPage]: extractNext(answer) });
        }
      } catch (error) {
        logFailure(`Failed to load more for ${list}`, error);
      } finally {
        set({ [isLoading]: false });
      }
    };

    const loadOwn = async (afresh: boolean) => {
      set({ isLoadingMyExercises: true });
      const askedAt = changes.now();
      try {
        const { error } = await readThrough<Answer>({
          key: cacheKeyForRequest(OWN_PATH),
          fetcher: () => request(OWN_PATH),
          onData: (answer, { fromCache }) => {
            // What the store has from the server is never older than what the device keeps.
            if (!fromCache || get().myExercisesAnswer !== 'known') showOwn(answer, askedAt, afresh);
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
    };
    let ownLoad: Promise<void> | undefined;
    let nextOwnLoad: Promise<void> | undefined;

    return {
      fetchMyExercises: async ({ afresh = false, isChanged = false } = {}) => {
        if (!ownLoad) {
          ownLoad = loadOwn(afresh).finally(() => (ownLoad = undefined));
          return ownLoad;
        }
        if (!isChanged) return;
        nextOwnLoad ??= ownLoad.then(() => {
          nextOwnLoad = undefined;
          return isCurrent() ? get().fetchMyExercises() : undefined;
        });
        return nextOwnLoad;
      },

      fetchPublicExercises: async () => {
        if (get().isLoadingPublicExercises) return;
        set({ isLoadingPublicExercises: true });
        const askedAt = changes.now();
        try {
          showPublic(await requestAndKeep<Answer>(PUBLIC_PATH, CACHE_TTL.medium), askedAt);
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
        const askedAt = changes.now();
        try {
          const { error } = await readThrough<Answer>({
            key: cacheKeyForRequest(SUGGESTIONS_PATH, params),
            ttlMs: CACHE_TTL.short,
            fetcher: async () => (await client.get<Answer>(SUGGESTIONS_PATH, { params })).data,
            onData: (answer, { fromCache, stale }) => {
              if (!isLatest() || (fromCache && stale)) return;
              isShown = true;
              set({ suggestedExercises: exercisesOf(answer, askedAt) });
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
        const askedAt = changes.now();
        try {
          const answer = normalizeExercise(await requestAndKeep(pathOf(id), CACHE_TTL.long));
          const exercise = changes.over(answer, askedAt);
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

      showChange(id, fields, isOnItsWay) {
        changes.note(id, fields, isOnItsWay);
        changeEvery(['exercises', 'myExercises', 'publicExercises'], (list) =>
          list.map((exercise) => (exercise.id === id ? { ...exercise, ...fields } : exercise)),
        );
      },

      fetchDeletionImpact: async (id) => deletionImpactFrom(await request(`${pathOf(id)}deletion-impact/`)),

      deleteExercise: async (id, { everywhere } = {}) => {
        await deleteAt(pathOf(id), { params: { delete_everywhere: everywhere || undefined } });
        deleted.add(id);
        changeEvery(['exercises', 'myExercises', 'publicExercises', 'suggestedExercises'], (list) =>
          list.filter((exercise) => exercise.id !== id),
        );
        if (isCurrent()) void get().fetchMyExercises({ isChanged: true });
      },
    };
  },
);

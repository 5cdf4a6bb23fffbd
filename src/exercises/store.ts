import { deleteAt } from '@/core/api/deleteAt';
import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL, cacheKeyForRequest } from '@/core/cache/jsonCache';
import { keep, readKept, readThrough } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { eachOf } from '@/core/api/paging';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { loadNextPage, mergeById } from '@/core/edits/growingList';
import { logFailure } from '@/core/logFailure';
import { prefetchMediaCache } from '@/core/media/mediaCache';

import { forgetExerciseMedia, isAccessLossError } from './accessLoss';
import { deletionImpactFrom, type ExerciseDeletionImpact } from './deletionImpact';
import {
  changeLists,
  emptyLibrary,
  everyList,
  type ExerciseListName,
  type Library,
  type ListAnswer,
  withExercise,
  withNewest,
  withOlder,
  withoutExercise,
} from './library';
import { queueExerciseLike } from './likes';
import { type Exercise, normalizeExercise } from './records';

interface ExerciseState {
  /** Exercises that were asked for one by one. */
  exercises: readonly Exercise[];
  /** The viewer's own. */
  myExercises: readonly Exercise[];
  publicExercises: readonly Exercise[];
  suggestedExercises: readonly Exercise[];
  /** The trimmed query of the latest suggestions. */
  suggestedExercisesQuery: string;
  /** The address of the list's next page; null after the last one. */
  myExercisesNextPage: string | null;
  publicExercisesNextPage: string | null;
  isLoadingMyExercises: boolean;
  isLoadingPublicExercises: boolean;
  isLoadingSuggestedExercises: boolean;
  isLoadingMoreMyExercises: boolean;
  isLoadingMorePublicExercises: boolean;
  /** The next page was asked for and didn't come. */
  hasFailedMoreMyExercises: boolean;
  hasFailedMorePublicExercises: boolean;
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
  /** Shows changed fields of an exercise in every list, without telling the server. */
  showChange(id: string, fields: Partial<Exercise>): void;
  /**
   * Shows in every list at once, and is sent after the changes of the same exercise before it. `save` gives the fields as
   * the server has them then; what it rejects with is thrown.
   */
  editExercise(
    id: string,
    fields: Partial<Exercise>,
    save: () => Promise<Partial<Exercise>>,
  ): Promise<Partial<Exercise>>;
  /** Rejects when the server can't tell. */
  fetchDeletionImpact(id: string): Promise<ExerciseDeletionImpact>;
  /** Rejects when the server refuses, as it does with copies in use unless they are to go `everywhere`. */
  deleteExercise(id: string, options?: { everywhere?: boolean }): Promise<void>;
}

const OWN_PATH = '/api/exercises/?mine=true';
const PUBLIC_PATH = '/api/exercises/?public=true';
const SUGGESTIONS_PATH = '/api/exercises/suggest/';
const SHORTEST_QUERY = 2;
const SUGGESTIONS = 24;
const pathOf = (id: string | number) => `/api/exercises/${encodeURIComponent(id)}/`;

const shownOf = ({ exercises, myExercises: own, publicExercises: shared, suggestedExercises }: Library) => ({
  exercises: exercises.items,
  myExercises: own.items,
  myExercisesNextPage: own.next,
  isLoadingMoreMyExercises: own.isLoadingMore,
  hasFailedMoreMyExercises: own.hasFailedMore,
  myExercisesAnswer: own.answer,
  publicExercises: shared.items,
  publicExercisesNextPage: shared.next,
  isLoadingMorePublicExercises: shared.isLoadingMore,
  hasFailedMorePublicExercises: shared.hasFailedMore,
  publicExercisesAnswer: shared.answer,
  suggestedExercises: suggestedExercises.items,
  suggestedExercisesAnswer: suggestedExercises.answer,
});

/** Pictures that are about to be shown. */
const warmThumbnails = (exercises: readonly Exercise[], limit: number) =>
  void prefetchMediaCache(
    exercises.map(({ thumbnailSmallUrl }) => thumbnailSmallUrl),
    { limit },
  );

const request = async (path: string) => (await client.get<object>(path)).data;

const requestAndKeep = async (path: string, ttlMs: number) => {
  const key = cacheKeyForRequest(path);
  const answer = await request(path);
  keep(key, answer, ttlMs);
  return answer;
};

export const useExerciseStore = createAccountStore<ExerciseState, ExerciseActions>(
  {
    ...shownOf(emptyLibrary),
    suggestedExercisesQuery: '',
    isLoadingMyExercises: false,
    isLoadingPublicExercises: false,
    isLoadingSuggestedExercises: false,
  },
  ({ get, set, isCurrent }) => {
    let shown = emptyLibrary;
    const copy = createEditedCopy<Library>(
      emptyLibrary,
      (library) => {
        shown = library;
        set(shownOf(library));
      },
      { isCurrent, actions: [queueExerciseLike] },
    );
    const change = (changed: (library: Library) => Library) => {
      copy.update(changed);
      copy.show();
    };

    type Paged = 'myExercises' | 'publicExercises';
    const take = (name: Paged, afresh?: boolean) => (library: Library, answer: object) => {
      const next = withNewest(library, name, answer, afresh);
      if (isCurrent()) warmThumbnails(next[name].items, 4);
      return next;
    };
    /** After a load: without an answer, whether the list is empty isn't known. */
    const noteAnswer = (name: Paged) => {
      if (shown[name].answer !== 'known') {
        change((library) => ({ ...library, [name]: { ...library[name], answer: 'failed' } }));
      }
    };

    const fetchMore = (name: Paged) =>
      loadNextPage({
        list: () => shown[name],
        show: (progress) => change((library) => ({ ...library, [name]: { ...library[name], ...progress } })),
        async load(address) {
          await copy.read({ name: address, ask: () => request(address) }, (library, answer) =>
            withOlder(library, name, answer, address),
          );
          copy.show();
        },
        failure: `Failed to load more for ${name}`,
      });

    let suggestions = 0;

    return {
      async fetchMyExercises({ afresh = false, isChanged = false } = {}) {
        if (get().isLoadingMyExercises && !isChanged) return;
        set({ isLoadingMyExercises: true });
        try {
          const { error } = await copy.load<object>({ path: OWN_PATH }, take('myExercises', afresh));
          if (error) throw error;
        } catch (error) {
          logFailure('Failed to fetch myExercises', error);
        }
        noteAnswer('myExercises');
        set({ isLoadingMyExercises: false });
      },

      async fetchPublicExercises() {
        if (get().isLoadingPublicExercises) return;
        set({ isLoadingPublicExercises: true });
        try {
          const ask = () => requestAndKeep(PUBLIC_PATH, CACHE_TTL.medium);
          await copy.read({ name: PUBLIC_PATH, ask }, take('publicExercises'));
          copy.show();
        } catch (error) {
          logFailure('Failed to fetch publicExercises', error);
        }
        noteAnswer('publicExercises');
        set({ isLoadingPublicExercises: false });
      },

      fetchMoreMyExercises: () => fetchMore('myExercises'),
      fetchMorePublicExercises: () => fetchMore('publicExercises'),

      async fetchSuggestedExercises(query) {
        const q = (query ?? '').trim();
        const number = ++suggestions;
        const isLatest = () => number === suggestions;
        const isSearch = q.length >= SHORTEST_QUERY;
        set({ suggestedExercisesQuery: q, isLoadingSuggestedExercises: isSearch });
        const suggest = (items: readonly Exercise[], answer: ListAnswer) => (library: Library) =>
          isLatest() ? { ...library, suggestedExercises: { ...library.suggestedExercises, items, answer } } : library;
        if (!isSearch) return change(suggest([], get().suggestedExercisesAnswer));

        const params = { q, limit: SUGGESTIONS };
        const key = cacheKeyForRequest(SUGGESTIONS_PATH, params);
        let isShown = false;
        const accept = (library: Library, answer: object) =>
          suggest(eachOf(answer, normalizeExercise), 'known')(library);
        try {
          const { error } = await readThrough<object>({
            key,
            ttlMs: CACHE_TTL.short,
            fetcher: () =>
              copy.read(
                { name: key, ask: async () => (await client.get<object>(SUGGESTIONS_PATH, { params })).data },
                accept,
              ),
            onData: (answer, { fromCache, stale }) => {
              if (!isLatest() || (fromCache && stale)) return;
              isShown = true;
              if (fromCache) copy.update((library) => accept(library, answer));
              copy.show();
            },
          });
          if (error) throw error;
        } catch (error) {
          logFailure('Failed to fetch suggestedExercises', error);
        }
        if (!isLatest()) return;
        if (!isShown) change(suggest([], 'failed'));
        set({ isLoadingSuggestedExercises: false });
      },

      clearSuggestedExercises() {
        suggestions += 1;
        change(changeLists(['suggestedExercises'], () => []));
        set({ suggestedExercisesQuery: '', isLoadingSuggestedExercises: false });
      },

      async fetchExerciseById(id, lists = ['exercises']) {
        const path = pathOf(id);
        try {
          const answer = await copy.read(
            {
              name: `${path} for ${lists.join()}`,
              subject: String(id),
              ask: () => requestAndKeep(path, CACHE_TTL.long),
            },
            (library, found) => changeLists(lists, (items) => mergeById(items, [normalizeExercise(found)]))(library),
          );
          if (!isCurrent()) return null;
          copy.show();
          const exercise = normalizeExercise(answer);
          warmThumbnails([exercise], 1);
          return exercise;
        } catch (error) {
          logFailure(`Failed to fetch exercise ${id}`, error);
          if (isAccessLossError(error) && isCurrent()) {
            const kept = await readKept<object>(cacheKeyForRequest(path));
            const known = [...lists.flatMap((list) => get()[list]), normalizeExercise(kept?.value ?? {})];
            change(withoutExercise(String(id), lists));
            await forgetExerciseMedia(
              String(id),
              known.filter((exercise) => exercise.id === String(id)),
            );
          }
          return null;
        }
      },

      showChange: (id, fields) => copy.bring(withExercise(id, fields)),

      editExercise: (id, fields, save) =>
        copy.edit({
          subject: id,
          change: withExercise(id, fields),
          save,
          accept: (library, answer) => withExercise(id, answer)(library),
        }),

      fetchDeletionImpact: async (id) => deletionImpactFrom(await request(`${pathOf(id)}deletion-impact/`)),

      async deleteExercise(id, { everywhere } = {}) {
        await copy.edit({
          subject: id,
          // The exercise stays in sight until the server has agreed.
          change: (library) => library,
          save: () => deleteAt(pathOf(id), { params: { delete_everywhere: everywhere || undefined } }),
          accept: withoutExercise(id, everyList),
        });
        if (isCurrent()) void get().fetchMyExercises({ isChanged: true });
      },
    };
  },
);

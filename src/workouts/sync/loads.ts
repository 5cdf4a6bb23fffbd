import type { AccountStoreAccess } from '@/core/accountStore';
import { CACHE_TTL } from '@/core/cache/jsonCache';
import { ApiRequestError } from '@/core/api/client';
import { loadNextPage } from '@/core/edits/growingList';
import { prefetchMediaCache } from '@/core/media/mediaCache';
import { extractResults, type PagedResponse } from '@/core/api/paging';
import { getWorkouts } from '@/exercises/localWorkouts';

import { itemsOfDetail, normalizeWorkout, type WorkoutDetailPayload, type WorkoutExerciseItem } from '../records';
import { forgetAnswer, keepAnswer, readAnswer, waitForAnswer } from './cache';
import { isNotFound } from './gone';
import { listOf, withExercises, withNewest, withOlder, withoutWorkout, type KnownWorkouts } from './known';
import { LIST_PATH, pathOf } from './paths';
import { isServerId, type WorkoutsSync } from './requests';
import type { LoadOptions, WorkoutLoads, WorkoutsStore } from './types';

type ListAnswer = PagedResponse<object>;

/** Answers that come at about the same time are drawn together, and a slow one holds up none of the others. */
const TOGETHER_MS = 50;

const GONE = 404;

/** Fetches pictures that are about to be shown. */
const warmThumbnails = (items: readonly WorkoutExerciseItem[], limit: number) =>
  void prefetchMediaCache(
    items.map(({ thumbnailSmallUrl }) => thumbnailSmallUrl),
    { limit },
  );

/** What the device keeps shows at once; then the server is asked, unless that is young enough for the caller. */
export function createLoads(
  { get, set }: AccountStoreAccess<WorkoutsStore>,
  { copy, idOf, request, takeDetail, log }: WorkoutsSync,
): WorkoutLoads {
  /** Once the server's list has been shown, nothing that the device keeps is newer. */
  let hasList = false;
  let listLoads = 0;
  let drawing: ReturnType<typeof setTimeout> | undefined;

  const takeList = (saved: KnownWorkouts, answer: ListAnswer): KnownWorkouts => {
    const before = hasList ? saved : { ...saved, workouts: [] };
    hasList = true;
    return withNewest(before, answer);
  };

  const readList = () =>
    copy.read({ name: LIST_PATH, ask: () => request.get<ListAnswer>(LIST_PATH) }, (saved, answer) => {
      keepAnswer(LIST_PATH, answer, CACHE_TTL.medium);
      return takeList(saved, answer);
    });

  const readDetail = async (workoutId: string): Promise<WorkoutDetailPayload> => {
    // Until its edits are over, a workout that was just made has no id that the server knows.
    await copy.editsOver(workoutId);
    const id = idOf(workoutId);
    const isListed = () => get().workouts.some((workout) => workout.id === id);
    const wasListed = isListed();
    const ask = async () => {
      // The workout was deleted while this waited for its turn, or never made.
      if (!isServerId(id) || (wasListed && !isListed())) {
        throw new ApiRequestError(`There is no workout ${id}`, { status: GONE, data: null });
      }
      return request.get<WorkoutDetailPayload>(pathOf(id));
    };
    const detail = await copy.read({ name: pathOf(id), subject: id, ask }, (saved, answer) =>
      takeDetail(saved, id, answer),
    );
    drawing ??= setTimeout(() => {
      drawing = undefined;
      copy.show();
    }, TOGETHER_MS);
    return detail;
  };

  /** Gives the workouts that the server is to be asked for. The others show with the next drawing. */
  const takeKeptDetails = async (ids: readonly string[], maxAgeMs?: number): Promise<string[]> => {
    const kept = await Promise.all(ids.map((id) => readAnswer<WorkoutDetailPayload>(pathOf(id), maxAgeMs)));
    copy.update((saved) => {
      const unknown = ids.flatMap((id, index) =>
        kept[index] && !saved.workoutExercisesById[id] ? [[id, itemsOfDetail(kept[index].answer)] as const] : [],
      );
      return withExercises(saved, Object.fromEntries(unknown));
    });
    return ids.filter((_, index) => !kept[index]?.isFresh);
  };

  const setLoading = (ids: readonly string[], isLoading: boolean) =>
    set(({ workoutLoadingById }) => ({
      workoutLoadingById: { ...workoutLoadingById, ...Object.fromEntries(ids.map((id) => [id, isLoading])) },
    }));

  const handleMissingDetail = (id: string, error: unknown) => {
    if (!isNotFound(error)) return log(`Failed to load details for workout ${id}`, error);
    // The workout was deleted elsewhere, or the viewer isn't mentioned in it any more. The kept list mustn't bring it back either.
    copy.update((saved) => withoutWorkout(saved, id));
    forgetAnswer(pathOf(id));
    void get().loadWorkouts();
  };

  const loadDetails = async (ids: readonly string[], { force, maxAgeMs }: LoadOptions, thumbnails: number) => {
    const outdated = force ? ids : await takeKeptDetails(ids, maxAgeMs);
    if (!force) copy.show();
    if (outdated.length > 0) {
      setLoading(outdated, true);
      await Promise.all(outdated.map((id) => readDetail(id).catch((error: unknown) => handleMissingDetail(id, error))));
      copy.show();
      setLoading(outdated, false);
    }
    const items = ids.flatMap((id) => get().workoutExercisesById[id] ?? []);
    warmThumbnails(items, thumbnails);
  };

  /** Shows a part of the list together with the exercises that the device keeps, so that they needn't join later. */
  const showPage = async (answer: ListAnswer, take = () => {}) => {
    const ids = extractResults(answer).map((workout) => normalizeWorkout(workout).id);
    const unknown = ids.filter((id) => !get().workoutExercisesById[id]);
    const outdated = await takeKeptDetails(unknown, CACHE_TTL.long);
    take();
    copy.show();
    const shown = outdated.filter((id) => get().workoutExercisesById[id]);
    if (shown.length > 0) void loadDetails(shown, { force: true }, 0);
    warmThumbnails(
      unknown.flatMap((id) => get().workoutExercisesById[id] ?? []),
      80,
    );
  };

  return {
    async loadWorkouts({ force = false, maxAgeMs } = {}) {
      // Whoever names no `maxAgeMs` has changed something, which the running load may have missed.
      if (listLoads > 0 && maxAgeMs !== undefined) return;
      listLoads += 1;
      try {
        const kept = await readAnswer<ListAnswer>(LIST_PATH, force ? undefined : maxAgeMs);
        if (kept && !hasList) {
          await showPage(kept.answer, () => {
            // The server's list may have come meanwhile.
            if (!hasList) copy.update((saved) => takeList(saved, kept.answer));
          });
        } else copy.show();
        if (kept?.isFresh) return;
        set({ isLoadingWorkouts: true });
        await readList();
      } catch (error) {
        log('Failed to load workouts from backend', error);
        const late = hasList ? null : await waitForAnswer<ListAnswer>(LIST_PATH);
        if (late) await showPage(late, () => copy.update((saved) => (hasList ? saved : takeList(saved, late))));
        else if (!hasList) {
          const workouts = await getWorkouts();
          copy.update((saved) => ({ ...saved, workouts, workoutsTotalCount: workouts.length }));
        }
      } finally {
        listLoads -= 1;
        copy.show();
        if (listLoads === 0) set({ isLoadingWorkouts: false, isListKnown: hasList });
      }
      const { workouts, workoutExercisesById } = get();
      const listed = workouts.filter(({ exercises }) => exercises.length > 0);
      warmThumbnails(
        listed.flatMap(({ id }) => workoutExercisesById[id] ?? []),
        10,
      );
    },

    loadMoreWorkouts: () =>
      loadNextPage({
        list: () => listOf(get()),
        show({ isLoadingMore: isLoadingMoreWorkouts, hasFailedMore: hasFailedMoreWorkouts }) {
          copy.update((saved) => ({ ...saved, isLoadingMoreWorkouts, hasFailedMoreWorkouts }));
          copy.show();
        },
        async load(address) {
          const ask = () => request.get<ListAnswer>(address);
          const page = await copy.read({ name: address, ask }, (saved, answer) => withOlder(saved, answer, address));
          await showPage(page);
        },
        failure: 'Failed to load more workouts from backend',
      }),

    async loadWorkoutExercises(workoutId, options = {}) {
      if (options.force || !get().workoutLoadingById[workoutId]) await loadDetails([workoutId], options, 12);
    },

    async loadWorkoutExercisesBatch(workoutIds, options = {}) {
      const { workoutExercisesById, workoutLoadingById } = get();
      const ids = [...new Set(workoutIds.map((id) => String(id).trim()))].filter(
        (id) => id && (options.force || !((workoutExercisesById[id] && !options.renew) || workoutLoadingById[id])),
      );
      if (ids.length > 0) await loadDetails(ids, options, 80);
    },

    fetchWorkoutDetail: readDetail,
  };
}

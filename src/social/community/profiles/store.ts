import { createAccountStore } from '@/core/accountStore';
import { CACHE_TTL, cacheKeyForRequest, deleteJsonCache } from '@/core/cache/jsonCache';
import { keep, readKept } from '@/core/cache/readThrough';
import { client } from '@/core/api/client';
import { createEditedCopy } from '@/core/edits/editedCopy';
import { loadNextPage, mergeById } from '@/core/edits/growingList';
import { logFailure } from '@/core/logFailure';
import { prefetchMediaCache } from '@/core/media/mediaCache';
import { alsoChanges } from '@/core/queue/defineAction';
import { forgetKeptMedia, isAccessLossError } from '@/exercises/accessLoss';
import { likeIn, queueExerciseLike, type ExerciseLike } from '@/exercises/likes';
import { normalizeExercise, type Exercise } from '@/exercises/records';
import { isFollowed, isSameUser } from '@/social/follow';
import { tellOfShownWorkouts } from '@/workouts/player/shownElsewhere';
import { itemsOfDetail, type WorkoutDetailPayload } from '@/workouts/records';

import { followInFeed, queueFollow } from './followAction';
import { normalizePublicWorkout, normalizeUserProfile, userPath } from './records';
import {
  changeExercise,
  changeProfile,
  listOf,
  type ListName,
  lists,
  type ShownProfile,
  type ShownProfiles,
  unknownProfile,
  withNewest,
  withOlder,
  withoutAnswer,
  withoutUser,
  withUser,
} from './shownProfiles';

/**
 * The fields of the store itself are those of the profile in view: the one that was loaded last. Screens below it in the
 * stack still show somebody else, so each reads its own person by `useShownProfile`.
 */
interface PublicProfileState extends ShownProfile {
  profiles: ShownProfiles;
}

/** Loads never reject. What nobody answered changes nothing that is shown; what the server refuses goes. */
interface PublicProfileActions {
  loadUser(username: string): Promise<void>;
  /** The first page anew. Pages that were loaded below it stay. */
  loadWorkouts(username: string): Promise<void>;
  loadMoreWorkouts(username: string): Promise<void>;
  loadExercises(username: string): Promise<void>;
  loadMoreExercises(username: string): Promise<void>;
  loadWorkoutDetail(username: string, workoutId: string): Promise<void>;
  /**
   * Brings it into the list of whoever is in view, if it is theirs. Null when the server has it no longer, or not for
   * this viewer; undefined when nobody answered.
   */
  loadExerciseById(exerciseId: string): Promise<Exercise | null | undefined>;
  /** Shows what has become of an exercise, without telling the server. */
  showExercise(exerciseId: string, fields: Partial<Exercise>): void;
  /** Shows what the server has just said of somebody elsewhere, if their page was ever opened. */
  showUser(answer: object): void;
  /** Both show at once, and resolve when the device keeps them. */
  followUser(username: string): Promise<void>;
  /** Takes a request back as well. */
  unfollowUser(username: string): Promise<void>;
}

const warmThumbnails = (
  exercises: readonly { thumbnailSmallUrl: string | null; thumbnailUrl: string | null }[],
  limit: number,
) =>
  void prefetchMediaCache(
    exercises.map(({ thumbnailSmallUrl, thumbnailUrl }) => thumbnailSmallUrl ?? thumbnailUrl),
    { limit },
  );

const likeOnPage = alsoChanges<ShownProfiles, ExerciseLike, object>(queueExerciseLike, likeIn(changeExercise));

export const usePublicProfileStore = createAccountStore<PublicProfileState, PublicProfileActions>(
  { ...unknownProfile, profiles: new Map() },
  ({ get, set, isCurrent }) => {
    let inView = '';
    const copy = createEditedCopy<ShownProfiles>(
      new Map(),
      (profiles) => set({ ...(profiles.get(inView) ?? unknownProfile), profiles }),
      { isCurrent, actions: [queueFollow, followInFeed, likeOnPage] },
    );
    const profileOf = (username: string) => get().profiles.get(username) ?? unknownProfile;
    const change = (username: string, changed: (profile: ShownProfile) => Partial<ShownProfile>) => {
      copy.update((profiles) => changeProfile(profiles, username, changed));
      copy.show();
    };
    const bringInView = (username: string) => {
      inView = username;
      copy.show();
    };

    /** Nothing that the device keeps is newer than these answers. */
    const answered = new Set<string>();
    /** Asks the server each time: how the viewer stands to somebody, and what they may see, changes elsewhere. */
    const ask = async (
      username: string,
      path: string,
      accept: (answer: object) => (profile: ShownProfile) => Partial<ShownProfile>,
      ttlMs?: number,
    ) => {
      const key = cacheKeyForRequest(path);
      const take = (profiles: ShownProfiles, data: object) => changeProfile(profiles, username, accept(data));
      try {
        const answer = await copy.read({ name: path, ask: async () => (await client.get<object>(path)).data }, take);
        answered.add(path);
        if (ttlMs && isCurrent()) keep(key, answer, ttlMs);
        copy.show();
        return answer;
      } catch (error) {
        // What the device keeps is better than nothing, unless the viewer has lost it.
        const kept = answered.has(path) || isAccessLossError(error) ? null : await readKept<object>(key);
        if (!kept || !isCurrent()) throw error;
        copy.update((profiles) => take(profiles, kept.value));
        copy.show();
        return kept.value;
      }
    };

    /** True when the viewer has lost what they asked for. */
    const dropLost = async (error: unknown, path: string, drop: () => void): Promise<boolean> => {
      if (!isAccessLossError(error)) return false;
      if (!isCurrent()) return true;
      drop();
      const key = cacheKeyForRequest(path);
      await Promise.all([forgetKeptMedia(), deleteJsonCache(key).catch(() => {})]);
      return true;
    };

    const loadList = async (list: ListName, username: string) => {
      bringInView(username);
      const { answer, isLoading, nextPage } = lists[list];
      if (profileOf(username)[isLoading]) return;
      const path = `${userPath(username)}${list}/`;
      change(username, () => ({ [isLoading]: true }));
      try {
        await ask(username, path, (page) => withNewest(list, page), CACHE_TTL.medium);
        const { workouts, exercises } = profileOf(username);
        warmThumbnails(list === 'exercises' ? exercises : workouts.flatMap(exercisesOf), 4);
      } catch (error) {
        logFailure(`Failed to load public ${list}`, error);
        change(username, (profile) => ({ [answer]: withoutAnswer(profile[answer]) }));
        const isLost = await dropLost(error, path, () =>
          change(username, () => ({ [list]: [], [nextPage]: null, [answer]: 'failed' })),
        );
        // The account has become private, perhaps, or is gone. Its page says so.
        if (isLost) void get().loadUser(username);
      }
      change(username, () => ({ [isLoading]: false }));
    };

    const loadMore = (list: ListName, username: string) =>
      loadNextPage({
        list: () => listOf(profileOf(username), list),
        show: ({ isLoadingMore, hasFailedMore }) =>
          change(username, () => ({
            [lists[list].isLoadingMore]: isLoadingMore,
            [lists[list].hasFailedMore]: hasFailedMore,
          })),
        load: (address) => ask(username, address, (page) => withOlder(list, address, page)),
        failure: `Failed to load more public ${list}`,
      });

    const follow = async (username: string, desired: boolean) => {
      const state = profileOf(username).user?.followState ?? (desired ? 'none' : 'following');
      await queueFollow({ username, desired, baseline: isFollowed(state) });
    };

    return {
      async loadUser(username) {
        bringInView(username);
        if (profileOf(username).isLoadingUser) return;
        const path = userPath(username);
        change(username, () => ({ isLoadingUser: true }));
        try {
          await ask(username, path, (answer) => () => withUser(normalizeUserProfile(answer)), CACHE_TTL.long);
          void prefetchMediaCache([profileOf(username).user?.avatarUrl], { limit: 1 });
        } catch (error) {
          logFailure('Failed to load public user', error);
          change(username, ({ userAnswer }) => ({ userAnswer: withoutAnswer(userAnswer) }));
          await dropLost(error, path, () => change(username, () => withoutUser));
        }
        change(username, () => ({ isLoadingUser: false }));
      },

      loadWorkouts: (username) => loadList('workouts', username),
      loadMoreWorkouts: (username) => loadMore('workouts', username),
      loadExercises: (username) => loadList('exercises', username),
      loadMoreExercises: (username) => loadMore('exercises', username),

      async loadWorkoutDetail(username, workoutId) {
        const path = `${userPath(username)}workouts/${encodeURIComponent(workoutId)}/`;
        try {
          const accept = (answer: object) => (profile: ShownProfile) => ({
            workoutDetails: { ...profile.workoutDetails, [workoutId]: normalizePublicWorkout(answer) },
          });
          await ask(username, path, accept, CACHE_TTL.long);
          const detail = profileOf(username).workoutDetails[workoutId];
          if (detail) warmThumbnails(exercisesOf(detail), 6);
        } catch (error) {
          logFailure('Failed to load public workout detail', error);
          await dropLost(error, path, () =>
            change(username, ({ workoutDetails: { [workoutId]: _, ...others } }) => ({ workoutDetails: others })),
          );
        }
      },

      async loadExerciseById(exerciseId) {
        const username = inView;
        const path = `/api/exercises/${encodeURIComponent(exerciseId)}/`;
        try {
          const accept = (answer: object) => (profile: ShownProfile) => {
            const exercise = normalizeExercise(answer);
            const isTheirs = isSameUser(exercise.ownerUsername ?? username, username);
            return isTheirs ? { exercises: mergeById(profile.exercises, [exercise]) } : {};
          };
          const exercise = normalizeExercise(await ask(username, path, accept, CACHE_TTL.long));
          warmThumbnails([exercise], 1);
          return exercise;
        } catch (error) {
          logFailure('Failed to load public exercise detail', error);
          const isLost = await dropLost(error, path, () =>
            change(username, ({ exercises }) => ({ exercises: exercises.filter(({ id }) => id !== exerciseId) })),
          );
          return isLost ? null : undefined;
        }
      },

      showExercise(exerciseId, fields) {
        copy.bring((profiles) => changeExercise(profiles, exerciseId, (exercise) => ({ ...exercise, ...fields })));
      },

      showUser(answer) {
        const user = normalizeUserProfile(answer);
        if (!profileOf(user.username).user) return;
        keep(cacheKeyForRequest(userPath(user.username)), answer, CACHE_TTL.long);
        copy.bring((profiles) => changeProfile(profiles, user.username, () => withUser(user)));
      },

      followUser: (username) => follow(username, true),
      unfollowUser: (username) => follow(username, false),
    };
  },
);

/** The exercises of a workout whose details are known. */
export const exercisesOf = (workout: { id: string; exercises: unknown[] }) =>
  itemsOfDetail({ id: workout.id, exercises: workout.exercises as object[] });

/** One field of what is known of somebody, whoever is in view. */
export const useShownProfile = <Selected>(username: string, select: (profile: ShownProfile) => Selected): Selected =>
  usePublicProfileStore(({ profiles }) => select(profiles.get(username) ?? unknownProfile));

tellOfShownWorkouts(
  (username, workoutId) =>
    usePublicProfileStore.getState().profiles.get(username)?.workoutDetails[workoutId] as
      WorkoutDetailPayload | undefined,
);

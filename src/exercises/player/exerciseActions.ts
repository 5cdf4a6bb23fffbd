/*
 * Carries out what a viewer can do with a single exercise in the player: rename, like, share, or
 * add it to the last workout. Renaming and liking hand `changeExercise` the new fields together
 * with the request that confirms them, while the other two end in the share sheet or on another
 * screen. Failed requests are caught here, so callers learn of them at most through an alert or a
 * result of false.
 */
import { router } from 'expo-router';

import { BASE_URL } from '@/core/address';
import { ApiRequestError, client } from '@/core/client';
import { useProfileStore } from '@/core/profile/store';
import { useAuthStore } from '@/core/session/store';
import { share } from '@/native/share';
import { appAlert } from '@/shell/dialog/appAlert';
import { SIGN_IN_PATH } from '@/shell/navigation';

import { firstOf, firstTextOf } from '../fields';
import type { Exercise } from '../records';
import { useExerciseStore } from '../store';
import { changeExercise } from './changeExercise';
import { titleOf } from './titleOf';

/**
 * Without slashes at the end, as the paths added to it begin with one. An empty setting falls back
 * to the base address too.
 */
const WEB_SITE = (process.env.EXPO_PUBLIC_WEB_URL || BASE_URL).replace(/\/+$/, '');
const pathOf = ({ id }: Exercise) => `/api/exercises/${encodeURIComponent(id)}/`;

/** A refused name goes back to what it was. */
export async function renameExercise(exercise: Exercise, name: string): Promise<void> {
  try {
    await changeExercise(exercise, { name }, async () => {
      await client.patch(pathOf(exercise), { name });
      return { name };
    });
    // What the device keeps of the list has the old name.
    void useExerciseStore.getState().fetchMyExercises();
  } catch (error) {
    console.warn('Failed to persist single exercise title', error);
  }
}

export async function toggleLike(exercise: Exercise): Promise<void> {
  // Signed out, nothing is changed or sent; the tap leads to signing in.
  if (!useAuthStore.getState().isLoggedIn) return router.push(SIGN_IN_PATH);
  const likedByMe = !exercise.likedByMe;
  // With 4 likes a like gives 5 and taking it back 4. A count of 0 stays at 0 when a like is
  // withdrawn.
  const likeCount = Math.max(0, exercise.likeCount + (likedByMe ? 1 : -1));
  const address = `${pathOf(exercise)}like/`;
  try {
    await changeExercise(exercise, { likedByMe, likeCount }, async () => {
      const { data } = await (likedByMe ? client.post<object>(address) : client.delete<object>(address));
      // The answer is read under both spellings. A field it lacks keeps the value worked out
      // above, and a count that is not a number becomes 0.
      return {
        likedByMe: Boolean(firstOf(data, 'likedByMe', 'liked_by_me') ?? likedByMe),
        likeCount: Number(firstOf(data, 'likeCount', 'like_count') ?? likeCount) || 0,
      };
    });
  } catch (error) {
    console.warn('Failed to toggle like', error);
  }
}

/** Offers a link to the exercise on its owner's page. Resolves with true when it was only copied. */
export async function shareExercise(exercise: Exercise): Promise<boolean> {
  const { id, isOwner, ownerUsername } = exercise;
  // The viewer's own name may stand in only for an exercise of their own; otherwise the link would
  // lead to the wrong page.
  const username = ownerUsername ?? (isOwner ? useProfileStore.getState().username : null);
  if (!username) {
    appAlert('Cannot share: Username not found');
    return false;
  }
  const url = `${WEB_SITE}/users/${encodeURIComponent(username)}?sharedExerciseId=${encodeURIComponent(id)}`;
  try {
    // False covers both a completed share and a failure, so it can't be taken as a sign that
    // something went wrong.
    return (
      (await share({ message: `Check out this exercise: ${titleOf(exercise)} on Kavel! ${url}`, url })) === 'copied'
    );
  } catch (error) {
    console.warn('Sharing failed', error);
    return false;
  }
}

export async function addToLastWorkout({ id }: Exercise): Promise<void> {
  try {
    const { data } = await client.post<object>('/api/workouts/last/add_exercise/', { exercise_id: id });
    const workoutId = firstTextOf(data, 'workout_id', 'workoutId');
    // Without an id there is no screen to open, even though the request itself succeeded.
    if (!workoutId) return appAlert('Error: No workout ID returned');
    // `t` changes with the time, so opening the same workout again still passes different
    // parameters.
    router.push({
      pathname: '/workouts/[id]/play',
      params: { id: workoutId, initialExerciseId: id, t: String(Date.now()) },
    });
  } catch (error) {
    console.warn('Failed to add to workout', error);
    // Only an `ApiRequestError` is searched for the server's own words; with other errors the
    // alert has no reason to show.
    const reason = error instanceof ApiRequestError ? firstTextOf(error.response?.data as object, 'detail') : null;
    appAlert('Failed to add exercise to last workout', reason);
  }
}

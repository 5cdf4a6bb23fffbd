/*
 * Turns taps on a workout card into navigation, store calls, sheets and short messages. The
 * actions are built once and read the stores at the moment of the tap, so changed workouts or
 * profiles don't make new ones. What the screen has to draw, the open sheet and the workout being
 * copied, is kept in state beside them. Messages go out through `say`, and toggling and finishing
 * are left to the caller.
 */
import { useCallback, useMemo, useState } from 'react';
import { useRouter } from 'expo-router';

import { CACHE_TTL } from '@/core/cache/jsonCache';
import { logFailure } from '@/core/logFailure';
import { useProfileStore } from '@/core/profile/store';
import { appAlert } from '@/shell/dialog/appAlert';
import { shareFromProfile } from '@/shell/shareFromProfile';

import type { WorkoutExerciseSelection } from '../logging/setRules';
import type { Workout } from '../records';
import { useStore } from '../store';
import { failureText } from './failureText';
import { inferredWorkoutTitle } from './titles';
import type { WorkoutCardActions } from './WorkoutCard';

interface CardActionsOptions {
  /** Opens or closes the sets of an exercise. */
  toggle(selection: WorkoutExerciseSelection): void;
  /** Ends the training of a workout. */
  finish(workoutId: string): void;
  /** Tells something in passing. */
  say(text: string): void;
}

/** Which sheet is open over the list, and for which workout. */
export interface OpenSheet {
  kind: 'menu' | 'rename' | 'mentions';
  workoutId: string;
}

/** What can be done with the cards of the list. The actions stay the same objects, so that no card is drawn for them. */
export function useCardActions({ toggle, finish, say }: CardActionsOptions) {
  const router = useRouter();
  const [sheet, setSheet] = useState<OpenSheet | null>(null);
  const [copyingId, setCopyingId] = useState<string | null>(null);

  // Holds only as long as the caller passes the same `toggle`, `finish` and `say`: a new function
  // among them makes new actions, and the cards are drawn again.
  const actions = useMemo(() => {
    // Makes one handler for each kind of sheet. A later call replaces the sheet that is open, so
    // there is at most one.
    const open =
      (kind: OpenSheet['kind']) =>
      ({ id }: Workout) =>
        setSheet({ kind, workoutId: id });

    return {
      openMenu: open('menu'),
      rename: open('rename'),
      mention: open('mentions'),
      play: ({ id }: Workout) => router.push(`/workouts/${id}/play`),
      openUser: (username: string) => router.push({ pathname: '/users/[username]', params: { username } }),
      addExercises: ({ id }: Workout) => router.push(`/workouts/${id}/add-exercises`),
      removeExercises: ({ id }: Workout) => router.push(`/workouts/${id}/remove-exercises`),

      pressExercise({ id }: Workout, { id: exerciseId, workoutExerciseId }) {
        // Sets can be opened in the list only by the id of the exercise within its workout.
        // Without one, the player opens at this exercise.
        if (workoutExerciseId) toggle({ workoutId: id, workoutExerciseId });
        else router.push({ pathname: '/workouts/[id]/play', params: { id, initialExerciseId: exerciseId } });
      },

      finish: ({ id }: Workout) => finish(id),

      // Loads the exercises ahead, unless those at hand are younger than the long cache time.
      swipe: ({ id }: Workout) =>
        void useStore.getState().loadWorkoutExercisesBatch([id], { maxAgeMs: CACHE_TTL.long }),

      remove(workout: Workout) {
        const { deleteWorkout, workoutExercisesById } = useStore.getState();
        // The message waits for the store to finish the deletion.
        const remove = () => void deleteWorkout(workout.id).then(() => say('Workout deleted'));
        // Somebody else's only leaves the list.
        if (workout.isOwner !== true) return remove();
        const title = inferredWorkoutTitle(workout, workoutExercisesById[workout.id]);
        appAlert('Delete workout', `“${title}” goes with its exercises, sets and notes.`, [
          { text: 'Cancel', style: 'cancel' },
          { text: 'Delete', style: 'destructive', onPress: remove },
        ]);
      },

      async copy({ id, ownerUsername }: Workout) {
        // Read at the tap, since the profile may have loaded after the cards were drawn. A name of
        // mere blanks counts as none.
        const owner = (ownerUsername ?? useProfileStore.getState().username ?? '').trim();
        if (!owner) return say('Failed to copy workout');
        setCopyingId(id);
        try {
          const title = await useStore.getState().copyWorkout(id, owner);
          // As its card says, which goes by the exercises where the title is only a number.
          const name = title && inferredWorkoutTitle({ title }, useStore.getState().workoutExercisesById[id]);
          say(`Workout copied to your profile as ${name || 'new workout'}!`);
        } catch (error) {
          logFailure('Failed to copy workout', error);
          say(failureText('Failed to copy workout', error));
        }
        // Reached after a failure too, since the catch block doesn't throw again. The early return
        // above comes before the mark is set.
        setCopyingId(null);
      },

      // Speaks up only where the link was copied; any other outcome passes without a message from
      // here.
      async share({ id }: Workout) {
        const isCopied = await shareFromProfile({
          username: useProfileStore.getState().username,
          parameter: 'sharedWorkoutId',
          id,
          text: 'Check out my workout on Kavel!',
        });
        if (isCopied) say('Link copied');
      },
    } satisfies WorkoutCardActions & Record<string, unknown>;
  }, [router, toggle, finish, say]);

  return { actions, copyingId, sheet, closeSheet: useCallback(() => setSheet(null), []) };
}

export type ListActions = ReturnType<typeof useCardActions>['actions'];

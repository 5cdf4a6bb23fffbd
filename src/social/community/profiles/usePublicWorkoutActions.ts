/*
 * Gives the workouts on a profile page their callbacks, along with the state that these change:
 * whose menu is open, which copy is running and which exercise is selected. The callbacks sit in
 * one memoized object and the state is returned beside it, so a change of state doesn't renew
 * them. Copying and sharing report back through the say function of the caller.
 */
import { useMemo, useState } from 'react';
import { useRouter } from 'expo-router';

import { logFailure } from '@/core/logFailure';
import { useAuthStore } from '@/core/session/store';
import { SIGN_IN_PATH } from '@/shell/navigation';
import { shareFromProfile } from '@/shell/shareFromProfile';
import { failureText } from '@/workouts/list/failureText';
import type { Workout } from '@/workouts/records';
import { useStore } from '@/workouts/store';

import type { PublicWorkoutActions } from './widgets/PublicWorkoutItem';

/** What can be done with the workouts on somebody's page. The actions stay the same objects. */
export function usePublicWorkoutActions(username: string, say: (text: string) => void) {
  const router = useRouter();
  const [menuOf, setMenuOf] = useState<Workout | null>(null);
  const [copyingId, setCopyingId] = useState<string | null>(null);
  /** The open exercise of each workout. */
  const [selected, setSelected] = useState<Readonly<Record<string, string | undefined>>>({});

  // Renewed when router, username or say changes, so the caller has to pass the same say function
  // on each render.
  const actions = useMemo(
    () =>
      ({
        play: ({ id }) => router.push({ pathname: '/workouts/[id]/play', params: { id, username } }),
        openMenu: setMenuOf,
        openUser: (name) => router.push({ pathname: '/users/[username]', params: { username: name } }),
        // Builds on the state before it, so the actions don't depend on selected. Other workouts
        // keep their own selection.
        select: ({ id }, workoutExerciseId) => setSelected((before) => ({ ...before, [id]: workoutExerciseId })),

        async copy({ id }) {
          // Read at the moment of the press, so a sign-in since the last render counts.
          if (!useAuthStore.getState().isLoggedIn) return router.push(SIGN_IN_PATH);
          setCopyingId(id);
          try {
            const title = await useStore.getState().copyWorkout(id, username);
            say(`Workout copied to your profile as ${title || 'new workout'}!`);
          } catch (error) {
            logFailure('Failed to copy workout', error);
            say(failureText('Failed to copy workout', error));
          }
          // Reached after success and failure alike, since the catch doesn't throw again.
          setCopyingId(null);
        },

        async share({ id }: Workout) {
          const text = 'Check out this workout on Kavel!';
          if (await shareFromProfile({ username, parameter: 'sharedWorkoutId', id, text })) say('Link copied');
        },
      }) satisfies PublicWorkoutActions & Record<string, unknown>,
    [router, username, say],
  );
  return { actions, menuOf, closeMenu: () => setMenuOf(null), copyingId, selected };
}

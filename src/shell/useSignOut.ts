import { useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { useAuthStore } from '@/core/session/store';

import { appAlert } from './dialog/appAlert';
import { startOver } from './navigation';

const NOTHING_REMOVED = 'Please check your connection and try again. No local encrypted data was removed.';

/** Asks how to sign out, and does it. */
export function useSignOut() {
  const [isSigningOut, setIsSigningOut] = useState(false);

  const signOut = async (removeMessagingDevice: boolean) => {
    setIsSigningOut(true);
    let failure: unknown;
    try {
      await useAuthStore.getState().logout({ removeMessagingDevice });
    } catch (error) {
      failure = error;
    }
    setIsSigningOut(false);
    // The session may have ended although the device couldn't forget all of it.
    if (!useAuthStore.getState().isLoggedIn) return startOver('/workouts/live_feed');
    const title = removeMessagingDevice ? 'Device was not removed' : 'Could not log out';
    appAlert(title, reasonOf(failure, NOTHING_REMOVED));
  };

  const askToSignOut = () =>
    appAlert(
      'Log out?',
      'This device stays linked so encrypted history remains readable when you sign in again. Remove it only on a shared or untrusted device.',
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Log out', onPress: () => void signOut(false) },
        { text: 'Remove device', style: 'destructive', onPress: () => void signOut(true) },
      ],
    );
  return { isSigningOut, askToSignOut };
}

import { useCallback } from 'react';
import { useFocusEffect, useRouter } from 'expo-router';

import { resumeFirstSteps } from '../firstSteps';

/** The app opens on the feed, and a new member goes on with what they were asked. */
export function Index() {
  const router = useRouter();
  // The sections lie beneath this screen already; a redirect would open them a second time.
  useFocusEffect(
    useCallback(() => {
      router.dismissTo('/workouts/live_feed');
      void resumeFirstSteps();
    }, [router]),
  );
  return null;
}

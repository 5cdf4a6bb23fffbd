import { useCallback } from 'react';
import { useFocusEffect, useRouter } from 'expo-router';

/** The app opens on the feed. */
export function Index() {
  const router = useRouter();
  // The sections lie beneath this screen already; a redirect would open them a second time.
  useFocusEffect(useCallback(() => router.dismissTo('/workouts/live_feed'), [router]));
  return null;
}

import { Redirect } from 'expo-router';

/** The app opens on the feed. */
export function Index() {
  return <Redirect href="/workouts/live_feed" />;
}

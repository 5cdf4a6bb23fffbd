/*
 * Lists runs that aren't saved yet, in two forms that share one store. UnsavedRuns shows refused
 * runs first, then a card for each run that is over and a banner for each that can still go on.
 * EarlierRuns shows just the cards, for screens that start a run themselves. Both hand the store's
 * look to useLoadWhenShown.
 */
import { StyleSheet, View } from 'react-native';
import { useRouter } from 'expo-router';

import { space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';

import { PlanBanner } from '../dashboard/PlanBanner';
import { InterruptedRunCard } from './InterruptedRunCard';
import type { KeptKind } from './keptRun';
import { RefusedRuns } from './RefusedRuns';
import { useUnsavedRunsStore } from './store';

/**
 * Being a Record over KeptKind, it won't compile if a new kind lacks its title and screen.
 */
const leads: Record<KeptKind, { title: string; path: '/running/live' | '/running/treadmill' }> = {
  live: { title: "A run isn't saved yet", path: '/running/live' },
  treadmill: { title: "A treadmill run isn't saved yet", path: '/running/treadmill' },
};

/** What was interrupted, and what the server didn't take. */
export function UnsavedRuns() {
  const router = useRouter();
  const runs = useUnsavedRunsStore((store) => store.runs);
  useLoadWhenShown(useUnsavedRunsStore((store) => store.look));
  return (
    <>
      <RefusedRuns />
      {runs.map((run) =>
        run.isOver ? (
          <InterruptedRunCard key={run.kept.key} run={run} />
        ) : (
          <PlanBanner
            key={run.kept.key}
            icon="timer-outline"
            title={leads[run.kind].title}
            description="It waits on this phone. Open it to save it, or to go on."
            onPress={() => router.push(leads[run.kind].path)}
          />
        ),
      )}
    </>
  );
}

/** On the screens that start a run: earlier ones stand beside, and in nobody's way. */
export function EarlierRuns() {
  const runs = useUnsavedRunsStore((store) => store.runs);
  useLoadWhenShown(useUnsavedRunsStore((store) => store.look));
  // Runs that aren't over are left out here; UnsavedRuns leads to those with a banner.
  const earlier = runs.filter(({ isOver }) => isOver);
  // Without this an empty list would still render the padded View and push the screen down.
  if (earlier.length === 0) return null;
  return (
    <View style={styles.earlier}>
      {earlier.map((run) => (
        <InterruptedRunCard key={run.kept.key} run={run} />
      ))}
    </View>
  );
}

// Clear of the header, under which the screens scroll.
const styles = StyleSheet.create({ earlier: { gap: space.s, paddingTop: space.s } });

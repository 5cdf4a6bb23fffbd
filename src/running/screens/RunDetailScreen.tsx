/*
 * Shows a saved run by the `id` route parameter, first with what the store holds, then with what
 * fetchRun adds when the run is absent or only an outline. useRunLoad keeps just the state of the
 * request; the run itself reaches the screen through the store's list. An outline stays visible
 * when its load fails, with its figures but perhaps without a map.
 */
import { useCallback, useState } from 'react';
import { useLocalSearchParams } from 'expo-router';
import { ScrollView, StyleSheet, View } from 'react-native';

import { logFailure } from '@/core/logFailure';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, radius, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { AppText } from '@/shell/widgets/AppText';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { Unknown } from '@/shell/widgets/waiting/Unknown';

import { RunStats } from '../detail/RunStats';
import { SplitsCard } from '../detail/SplitsCard';
import { goBack } from '../goBack';
import type { Run } from '../records';
import { useRunningStore } from '../store';
import { RouteMap } from '../widgets/RouteMap';

/** The heights of the figures, the map and the splits. */
const EXPECTED = [150, 280, 240];

/** A saved run, on its map. */
export function RunDetailScreen() {
  const { id = '' } = useLocalSearchParams<{ id?: string }>();
  // A run is found by `waitedAs` too, so an address that carries this id still works when the
  // run's `id` is another.
  const run = useRunningStore((store) => store.runs.find((saved) => saved.id === id || saved.waitedAs === id));
  const bottomSpace = useBottomSpace();
  // Who comes from the dashboard has the figures; who loads the page again, follows a link or a record may have nothing.
  const isWhole = run !== undefined && !run.isOutline;
  // Once the run is found its own `id` is used, since the route may hold the `waitedAs` one. A
  // changed id makes a new `load`, and with it a new callback below.
  const { hasEnded, hasFailed, load } = useRunLoad(run?.id ?? id);
  useLoadWhenShown(
    useCallback(() => {
      // A whole run is not asked for, and the state then stays 'loading'. That has no effect, as
      // the state only matters for a missing run or an outline.
      if (!isWhole) load();
    }, [isWhole, load]),
  );
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Run" onBack={goBack} />
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        {run && <SavedRun run={run} isSketch={!isWhole && hasFailed} />}
        {!run && hasEnded && <EmptyState icon="run" title="Run not found" />}
        {!run && !hasEnded && <Unknown what="Your run" heights={EXPECTED} hasFailed={hasFailed} onRetry={load} />}
      </ScrollView>
    </View>
  );
}

function useRunLoad(id: string) {
  const [state, setState] = useState<'loading' | 'ended' | 'failed'>('loading');
  // Both outcomes are handled inside, so there is nothing to await and `load` can serve directly
  // as the retry handler.
  const load = useCallback(() => {
    setState('loading');
    useRunningStore
      .getState()
      .fetchRun(id)
      .then(
        () => setState('ended'),
        (error: unknown) => {
          logFailure('The run could not be loaded', error);
          setState('failed');
        },
      );
  }, [id]);
  // `hasEnded` says that the request succeeded, not that a run came with it: ended without a run
  // in the store is what reads "Run not found".
  return { hasEnded: state === 'ended', hasFailed: state === 'failed', load };
}

interface SavedRunProps {
  run: Run;
  /** The whole way can't be had now. */
  isSketch: boolean;
}

/** Two points only say that there is a way. */
const hasWay = ({ isOutline, route }: Run) => route.length > (isOutline ? 2 : 1);

/**
 * An outline of two points draws no map: a block of the map's height holds the place while
 * loading, and a line of text replaces it after a failure. A whole run of two points does get its
 * map, and one with fewer shows nothing in that place.
 */
const SavedRun = ({ run, isSketch }: SavedRunProps) => (
  <>
    <RunStats run={run} />
    {hasWay(run) && <RouteMap route={run.route} height={280} />}
    {!hasWay(run) && run.isOutline && !isSketch && <SkeletonBlock width="100%" height={280} radius={radius.card} />}
    {!hasWay(run) && isSketch && (
      <AppText type="small" color="muted" align="center">
        The map and the kilometres come with a connection.
      </AppText>
    )}
    {run.splits.length > 0 && <SplitsCard splits={run.splits} />}
  </>
);

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { flexGrow: 1, gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
});

import { useCallback } from 'react';
import { useLocalSearchParams } from 'expo-router';
import { ScrollView, StyleSheet, View } from 'react-native';

import { logFailure } from '@/core/logFailure';
import { useBottomSpace } from '@/shell/scroll/useBottomSpace';
import { color, space } from '@/shell/theme';
import { useLoadWhenShown } from '@/shell/useLoadWhenShown';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { RunStats } from '../detail/RunStats';
import { SplitsCard } from '../detail/SplitsCard';
import { goBack } from '../goBack';
import type { Run } from '../records';
import { useRunningStore } from '../store';
import { RouteMap } from '../widgets/RouteMap';
import { Unknown } from '../widgets/Unknown';

const loadRuns = () =>
  useRunningStore
    .getState()
    .fetchRuns(365)
    .catch((error: unknown) => logFailure('The runs could not be loaded', error));

/** The heights of the figures, the map and the splits. */
const EXPECTED = [150, 280, 240];

/** A saved run, on its map. */
export function RunDetailScreen() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  const run = useRunningStore((store) => store.runs.find((saved) => saved.id === id));
  const isKnown = useRunningStore((store) => store.known.runs);
  const bottomSpace = useBottomSpace();
  // Who comes from the dashboard has them; who loads the page again or follows a link doesn't.
  useLoadWhenShown(
    useCallback(() => {
      if (!isKnown) void loadRuns();
    }, [isKnown]),
  );
  return (
    <View style={styles.screen}>
      <ScreenHeader title="Run" onBack={goBack} />
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>
        {run && <SavedRun run={run} />}
        {!run && isKnown && <EmptyState icon="run" title="Run not found" />}
        {!run && !isKnown && <Unknown part="runs" heights={EXPECTED} onRetry={() => void loadRuns()} />}
      </ScrollView>
    </View>
  );
}

const SavedRun = ({ run }: { run: Run }) => (
  <>
    <RunStats run={run} />
    {run.route.length > 1 && <RouteMap route={run.route} height={280} />}
    {run.splits.length > 0 && <SplitsCard splits={run.splits} />}
  </>
);

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { flexGrow: 1, gap: space.s, paddingTop: space.s, paddingHorizontal: space.l },
});

import { useCallback, useEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { CardList } from '@/shell/lists/CardList';
import { useLoadMore } from '@/shell/lists/useLoadMore';
import { space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';

import type { Run } from '../records';
import { useRunningStore } from '../store';
import { RefusedRuns } from '../unsaved/RefusedRuns';
import { Unknown } from '../widgets/Unknown';
import { HistoryFilter, type RunFilter } from './history/HistoryFilter';
import { HistoryRow } from './history/HistoryRow';
import type { HistorySegmentProps } from './SegmentProps';

/** The last year comes by itself; what lies before it comes when somebody gets there. */
async function loadOlder(): Promise<void> {
  const { fetchRuns, fetchYear, hasYear } = useRunningStore.getState();
  await (hasYear ? fetchRuns() : fetchYear());
  // Offline, nobody is asked.
  if (!useRunningStore.getState()[hasYear ? 'hasAllRuns' : 'hasYear']) throw new Error('There is no connection.');
}

/** Every run, the newest first. Walks have a filter of their own. */
export function HistorySegment({ refreshing, onRefresh, onShare, filter, onFilter }: HistorySegmentProps) {
  const runs = useRunningStore((store) => store.runs);
  const isKnown = useRunningStore((store) => store.known.runs);
  const shown = useMemo(
    () => runs.filter(({ run_type }) => (filter === 'all' ? run_type !== 'walk' : run_type === filter)),
    [runs, filter],
  );
  const isYearComing = useRunningStore(({ hasYear, isLoading, known }) => known.runs && isLoading && !hasYear);
  const hasMore = useRunningStore(({ hasAllRuns, known }) => known.runs && !hasAllRuns);
  const { onEndReached, ...more } = useLoadMore(loadOlder, 'Older runs could not be loaded');
  // Whoever hasn't run for a year has a history all the same.
  const isEmpty = hasMore && runs.length === 0;
  useEffect(() => {
    if (isEmpty) onEndReached();
  }, [isEmpty, onEndReached]);
  // The same function, so that older runs don't draw the others anew.
  const renderRow = useCallback(({ item }: { item: Run }) => <HistoryRow run={item} onShare={onShare} />, [onShare]);
  const isToCome = !isKnown || (isYearComing && shown.length === 0);
  const unknown = isToCome ? <Unknown part="runs" heights={[64, 64, 64, 64, 64]} onRetry={onRefresh} /> : null;
  return (
    <CardList
      batch={4}
      data={shown}
      filter={filter}
      keyExtractor={({ id }) => id}
      renderItem={renderRow}
      refreshing={refreshing}
      onRefresh={onRefresh}
      isLoadingMore={(more.isLoadingMore || isYearComing) && !isToCome}
      hasFailedMore={more.hasFailedMore && !isToCome}
      onEndReached={hasMore ? onEndReached : undefined}
      ListHeaderComponent={
        <>
          <HistoryFilter value={filter} onChange={onFilter} />
          <RefusedRuns />
        </>
      }
      ListEmptyComponent={unknown ? <View style={styles.unknown}>{unknown}</View> : <NoRuns filter={filter} />}
      // A run that waits for the server can be known before all others.
      ListFooterComponent={shown.length > 0 ? unknown : null}
      contentContainerStyle={styles.content}
    />
  );
}

const NoRuns = ({ filter }: { filter: RunFilter }) =>
  filter === 'walk' ? (
    <EmptyState icon="run" title="No walks yet" message="Walks from your watch and GPS walk tracking show up here." />
  ) : (
    <EmptyState
      icon="run"
      title={`No runs ${filter === 'all' ? 'yet' : `of type ${filter}`}`}
      message="Log your first run to start tracking pace and volume."
    />
  );

const styles = StyleSheet.create({
  content: { paddingHorizontal: space.l },
  // Where the runs will stand.
  unknown: { flexGrow: 1 },
});

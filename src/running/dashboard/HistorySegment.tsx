import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { GrowingList } from '@/shell/scroll/GrowingList';
import { space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';

import { useRunningStore } from '../store';
import { RefusedRuns } from '../unsaved/RefusedRuns';
import { Unknown } from '../widgets/Unknown';
import { HistoryFilter, type RunFilter } from './history/HistoryFilter';
import { HistoryRow } from './history/HistoryRow';
import type { HistorySegmentProps } from './SegmentProps';

/** Every run, the newest first. Walks have a filter of their own. */
export function HistorySegment({ refreshing, onRefresh, onShare, filter, onFilter }: HistorySegmentProps) {
  const runs = useRunningStore((store) => store.runs);
  const isKnown = useRunningStore((store) => store.known.runs);
  const shown = useMemo(
    () => runs.filter(({ run_type }) => (filter === 'all' ? run_type !== 'walk' : run_type === filter)),
    [runs, filter],
  );
  return (
    <GrowingList
      data={shown}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <HistoryRow run={item} onShare={onShare} />}
      refreshing={refreshing}
      onRefresh={onRefresh}
      ListHeaderComponent={
        <>
          <HistoryFilter value={filter} onChange={onFilter} />
          <RefusedRuns />
        </>
      }
      ListEmptyComponent={
        isKnown ? (
          <NoRuns filter={filter} />
        ) : (
          <View style={styles.unknown}>
            <Unknown part="runs" heights={[64, 64, 64, 64, 64]} onRetry={onRefresh} />
          </View>
        )
      }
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

/*
 * Shows a search field above the exercises somebody has lifted, and hands a pressed one to the
 * caller through onOpen. The query lives here and narrows the list on each render. Whenever the
 * list comes out empty, the reason decides what stands in its place: still waiting, failed, no
 * match, or nothing logged.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { CardList } from '@/shell/lists/CardList';
import { size, space } from '@/shell/theme';
import { openSection } from '@/shell/navigation';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { Field } from '@/shell/widgets/Field';
import { Icon } from '@/shell/widgets/Icon';

import type { ProgressExerciseSummary } from '../../progressRecords';
import { findExercises } from '../findExercises';
import { ExerciseRow } from './ExerciseRow';
import type { SegmentProps } from './SegmentProps';

/**
 * Adds to the shared props of a segment what happens when a row is pressed.
 */
interface LiftingSegmentProps extends SegmentProps {
  onOpen(exercise: ProgressExerciseSummary): void;
}

/** Everything that somebody has lifted, with their records. */
export function LiftingSegment({ progress: { exercises }, clientId, onRetry, onOpen }: LiftingSegmentProps) {
  // The query also tells the empty list apart: with "xyz" typed and no hit it says "No matches",
  // with nothing typed "No data yet".
  const [query, setQuery] = useState('');
  return (
    <View style={styles.segment}>
      <View style={styles.search}>
        <Field
          isSearch
          label="Search exercises…"
          value={query}
          onChangeText={setQuery}
          autoCorrect={false}
          autoComplete="off"
          leading={<Icon name="magnify" size={size.iconMedium} color="muted" />}
        />
      </View>
      <CardList
        batch={4}
        data={findExercises(exercises ?? [], query)}
        keyExtractor={({ exerciseId }) => exerciseId}
        renderItem={({ item }) => <ExerciseRow exercise={item} onPress={() => onOpen(item)} />}
        ListEmptyComponent={
          exercises ? (
            <NoExercises isSearching={query !== ''} isOwn={clientId === undefined} />
          ) : (
            <NoAnswer hasFailed={exercises === null} {...{ onRetry }} />
          )
        }
      />
    </View>
  );
}

/**
 * Only the viewer's own list offers the button, since a workout that a coach logs would not show
 * up in the client's list.
 */
const NoExercises = ({ isSearching, isOwn }: { isSearching: boolean; isOwn: boolean }) =>
  isSearching ? (
    <EmptyState icon="magnify" title="No matches" message="Try a different search." />
  ) : (
    <EmptyState
      icon="chart-line"
      title="No data yet"
      message="Log workouts or complete coaching sessions to see progress here."
      actions={
        isOwn ? [{ label: 'Log a workout', icon: 'dumbbell', onPress: () => openSection('/(tabs)/workouts') }] : []
      }
    />
  );

/**
 * Exercises that are null mean the request failed, and undefined ones that no answer has come yet.
 * Both reach the list as an empty array, so this must be chosen before NoExercises, or a list
 * still loading would claim that nothing was logged.
 */
const NoAnswer = ({ hasFailed, onRetry }: { hasFailed: boolean; onRetry(): void }) =>
  hasFailed ? (
    <EmptyState
      icon="cloud-off-outline"
      title="Could not load exercises."
      actions={[{ label: 'Try again', onPress: onRetry }]}
    />
  ) : (
    <View style={styles.loading}>
      <Unknown what="Exercises" heights={[64, 64, 64, 64, 64]} hasFailed={false} onRetry={onRetry} />
    </View>
  );

const styles = StyleSheet.create({
  segment: { flex: 1 },
  search: { paddingHorizontal: space.l, paddingVertical: space.s },
  loading: { flexGrow: 1, paddingHorizontal: space.l },
});

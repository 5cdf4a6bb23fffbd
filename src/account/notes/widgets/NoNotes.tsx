/*
 * Chooses what stands where the notes would be, from two fields of the store: a list means that
 * there are none, a failure offers another try, and anything else shows pulsing placeholders.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

import { useNotesStore } from '../store';

/**
 * The heights serve as React keys too, so no two may be equal.
 */
const HEIGHTS = [132, 96, 88, 148];

/** Fills the place of the notes: they are on their way, can't be had, or there are none. */
export function NoNotes() {
  const { notes, hasFailed, loadNotes } = useNotesStore();
  // An empty array is truthy, so it ends here; null goes on to the cases below.
  if (notes) {
    return <EmptyState icon="note-text-outline" title="No notes yet." message="Tap Add Note to create one." />;
  }
  // "Try again" leads back to the placeholders, because loadNotes resets hasFailed before it asks.
  if (hasFailed) {
    return (
      <EmptyState
        icon="cloud-off-outline"
        title="Your notes could not be loaded"
        actions={[{ label: 'Try again', onPress: () => void loadNotes() }]}
      />
    );
  }
  return (
    <View role="progressbar" aria-label="Loading notes" style={styles.places}>
      {HEIGHTS.map((height, index) => (
        <SkeletonPulse key={height} index={index} style={styles.place}>
          <SkeletonBlock width="100%" height={height} radius={radius.card} />
        </SkeletonPulse>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  places: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignContent: 'flex-start' },
  place: { width: '50%', padding: space.xs },
});

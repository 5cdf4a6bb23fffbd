import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

const CARDS = 6;

/** Stands where a grid of exercises is on its way. */
export function ExerciseGridSkeleton() {
  return (
    <View role="progressbar" aria-label="Loading exercises" style={styles.grid}>
      {Array.from({ length: CARDS }, (_, index) => (
        <SkeletonPulse key={index} index={index} style={styles.cell}>
          <SkeletonBlock width="100%" height="100%" radius={radius.tile} />
        </SkeletonPulse>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignContent: 'flex-start' },
  cell: { width: '50%', aspectRatio: 0.8, padding: space.s / 2 },
});

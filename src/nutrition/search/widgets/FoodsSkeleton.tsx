/*
 * Fills the place of a food list with pulsing rows while it loads; the index can serve as the key
 * because the rows are fixed in number and order.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

const ROWS = 6;

/** Stands where foods are on their way. */
export const FoodsSkeleton = () => (
  <View role="progressbar" aria-label="Loading foods" style={styles.rows}>
    {Array.from({ length: ROWS }, (_, index) => (
      <SkeletonPulse key={index} index={index} style={styles.row}>
        <SkeletonBlock width={40} height={40} radius={radius.inner} />
        <View style={styles.texts}>
          <SkeletonBlock width="55%" height={14} />
          <SkeletonBlock width="35%" height={11} />
        </View>
      </SkeletonPulse>
    ))}
  </View>
);

/**
 * The height of 60 and the block of 40 match the least height of a ChoiceRow and its picture, so
 * the layout hardly jumps when the foods arrive.
 */
const styles = StyleSheet.create({
  rows: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, height: 60, paddingHorizontal: space.l },
  texts: { flex: 1, gap: space.s },
});

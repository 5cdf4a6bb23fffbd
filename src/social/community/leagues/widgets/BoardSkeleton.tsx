/*
 * Draws placeholder rows in the measures of a board row, so that little moves when the real rows
 * replace them. Each pulse is given its index.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

/**
 * The list is fixed and never reordered, so the index is good enough as a key.
 */
const ROWS = 6;

/** Stands where a board is on its way. */
export const BoardSkeleton = () => (
  <View role="progressbar" aria-label="Loading the board" style={styles.rows}>
    {Array.from({ length: ROWS }, (_, index) => (
      <SkeletonPulse key={index} index={index} style={styles.row}>
        <SkeletonBlock width={28} height={20} />
        <SkeletonBlock width={34} height={34} radius={radius.pill} />
        <View style={styles.name}>
          <SkeletonBlock width="60%" height={14} />
        </View>
        <SkeletonBlock width={56} height={20} />
      </SkeletonPulse>
    ))}
  </View>
);

/**
 * The height of 52 equals the minimum height in BoardRow, and the 28 and 34 wide blocks match its
 * rank and picture.
 */
const styles = StyleSheet.create({
  rows: { flexGrow: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, height: 52, paddingHorizontal: space.l },
  name: { flex: 1 },
});

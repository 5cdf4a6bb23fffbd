/*
 * Draws pulsing placeholder rows in the shape of PersonRow, under a single progressbar label for
 * screen readers. Their height of 64 and the button width of 104 match the minimum sizes of the
 * real row and its follow button, so little moves when the people arrive.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

/**
 * Seven rows of 64 fill 448 points of height.
 */
const ROWS = 7;

/** Stands where a list of people is on its way. */
export const PeopleSkeleton = () => (
  <View role="progressbar" aria-label="Loading people" style={styles.rows}>
    {Array.from({ length: ROWS }, (_, index) => (
      <SkeletonPulse key={index} index={index} style={styles.row}>
        <SkeletonBlock width={48} height={48} radius={radius.pill} />
        <View style={styles.texts}>
          <SkeletonBlock width="50%" height={14} />
          <SkeletonBlock width="70%" height={11} />
        </View>
        <SkeletonBlock width={104} height={36} radius={radius.pill} />
      </SkeletonPulse>
    ))}
  </View>
);

const styles = StyleSheet.create({
  rows: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, height: 64, paddingHorizontal: space.l },
  texts: { flex: 1, gap: space.s },
});

import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

/** Stands where notifications are on their way. */
export const NotificationSkeleton = ({ rows }: { rows: number }) => (
  <View role="progressbar" aria-label="Loading notifications" style={styles.rows}>
    {Array.from({ length: rows }, (_, index) => (
      <SkeletonPulse key={index} index={index} style={styles.row}>
        <SkeletonBlock width={44} height={44} radius={radius.pill} />
        <View style={styles.texts}>
          <SkeletonBlock width="80%" height={14} />
          <SkeletonBlock width="50%" height={11} />
        </View>
      </SkeletonPulse>
    ))}
  </View>
);

/**
 * The percentage widths of the bars are taken of texts, which flex: 1 stretches over what the
 * circle leaves.
 */
const styles = StyleSheet.create({
  rows: { flexGrow: 1, gap: space.xs },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, height: 64, paddingHorizontal: space.s },
  texts: { flex: 1, gap: space.s },
});

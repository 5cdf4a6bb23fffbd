/*
 * Draws placeholder rows in the shape of conversation rows, which assistive technology meets as a
 * single progress bar.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

const ROWS = 7;

/** Stands where the conversations are on their way. */
export const InboxSkeleton = () => (
  <View role="progressbar" aria-label="Loading conversations" style={styles.rows}>
    {Array.from({ length: ROWS }, (_, index) => (
      <SkeletonPulse key={index} index={index} style={styles.row}>
        <SkeletonBlock width={52} height={52} radius={radius.pill} />
        <View style={styles.texts}>
          <SkeletonBlock width="40%" height={14} />
          <SkeletonBlock width="80%" height={11} />
        </View>
      </SkeletonPulse>
    ))}
  </View>
);

/**
 * The height of 72, the round block of 52, the gap and the side padding repeat those of
 * `ConversationRow`; change them together, or the content jumps when it arrives.
 */
const styles = StyleSheet.create({
  rows: { flex: 1 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, height: 72, paddingHorizontal: space.l },
  texts: { flex: 1, gap: space.s },
});

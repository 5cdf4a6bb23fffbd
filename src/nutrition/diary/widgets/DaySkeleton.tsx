/*
 * Draws pulsing placeholders for the diary: one card for the day's summary and four blocks for the
 * sections under it. Neither takes props or holds state. The blocks of the card copy the order of
 * what takes their place: a large figure, a small line, three macros side by side and a row across
 * the full width.
 */
import { StyleSheet, View } from 'react-native';

import { radius, space, surface } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

/** Where the day's card will be. */
export const DaySkeleton = () => (
  <SkeletonPulse style={styles.card}>
    <SkeletonBlock width={130} height={48} />
    <SkeletonBlock width={90} height={14} />
    <View style={styles.macros}>
      {['protein', 'carbs', 'fat'].map((macro) => (
        <SkeletonBlock key={macro} width="28%" height={44} />
      ))}
    </View>
    <SkeletonBlock width="100%" height={28} />
  </SkeletonPulse>
);

/** Where its meals will be. */
export const SectionsSkeleton = () =>
  [1, 2, 3, 4].map((index) => (
    <SkeletonPulse key={index} index={index}>
      <SkeletonBlock width="100%" height={108} radius={radius.card} />
    </SkeletonPulse>
  ));

/**
 * Padding and raised surface are the same as on SummaryCard; change them together, or the content
 * jumps when the real card comes.
 */
const styles = StyleSheet.create({
  card: {
    minHeight: 300,
    gap: space.m,
    padding: space.l,
    paddingTop: space.xl,
    ...surface.raised,
  },
  macros: { flexDirection: 'row', justifyContent: 'space-between', marginVertical: space.l },
});

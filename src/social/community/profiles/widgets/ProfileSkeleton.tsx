import { StyleSheet, View } from 'react-native';

import { radius, size, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

const CARD_HEIGHT = 236;

/** Cards that are on their way. */
export const WorkoutCardsSkeleton = () => (
  <View role="progressbar" aria-label="Loading workouts" style={styles.cards}>
    {[0, 1, 2].map((index) => (
      <SkeletonPulse key={index} index={index}>
        <SkeletonBlock width="100%" height={CARD_HEIGHT} radius={radius.card} />
      </SkeletonPulse>
    ))}
  </View>
);

/** Stands below the header while nothing is known of the person. */
export const ProfileSkeleton = () => (
  <View role="progressbar" aria-label="Loading profile" style={styles.page}>
    <SkeletonPulse style={styles.figures}>
      <SkeletonBlock width={64} height={size.touch} />
      <SkeletonBlock width={64} height={size.touch} />
      <SkeletonBlock width={44} height={size.touch} />
    </SkeletonPulse>
    <SkeletonPulse index={1} style={styles.tabs}>
      <SkeletonBlock width="100%" height={size.touch} radius={radius.pill} />
    </SkeletonPulse>
    <WorkoutCardsSkeleton />
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, overflow: 'hidden' },
  figures: { flexDirection: 'row', gap: space.l, padding: space.l },
  tabs: { paddingHorizontal: space.l, paddingBottom: space.l },
  cards: { flex: 1, gap: space.s, paddingHorizontal: space.l },
});

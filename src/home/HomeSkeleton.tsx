import { StyleSheet, View } from 'react-native';

import { radius, space, surface } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

/** In the shape of the readiness and of two panels below it. */
export const HomeSkeleton = () => (
  <View role="progressbar" aria-label="Loading" style={styles.cards}>
    <SkeletonPulse index={0} style={[styles.card, styles.readiness]}>
      <SkeletonBlock width={104} height={104} radius={radius.pill} />
      <View style={styles.texts}>
        <SkeletonBlock width="40%" height={12} />
        <SkeletonBlock width="85%" height={12} />
        <SkeletonBlock width="70%" height={12} />
      </View>
    </SkeletonPulse>
    {[1, 2].map((index) => (
      <SkeletonPulse key={index} index={index} style={styles.card}>
        <SkeletonBlock width="35%" height={12} />
        <View style={styles.figures}>
          {[0, 1, 2].map((figure) => (
            <SkeletonBlock key={figure} width={56} height={22} />
          ))}
        </View>
      </SkeletonPulse>
    ))}
  </View>
);

const styles = StyleSheet.create({
  cards: { gap: space.s },
  card: { gap: space.l, padding: space.l, ...surface.card },
  readiness: { flexDirection: 'row', alignItems: 'center' },
  texts: { flex: 1, gap: space.m },
  figures: { flexDirection: 'row', justifyContent: 'space-between' },
});

/*
 * Draws a pulsing placeholder in the rough shape of a post: a round picture beside two lines,
 * three figures and a wide block. It holds no state, and `index` is only handed on to the pulse.
 */
import { StyleSheet, View } from 'react-native';

import { color, space } from '@/shell/theme';
import { SkeletonBlock } from '@/shell/widgets/waiting/SkeletonBlock';
import { SkeletonPulse } from '@/shell/widgets/waiting/SkeletonPulse';

/** Stands for a post that is on its way. */
export const SkeletonCard = ({ index }: { index: number }) => (
  <SkeletonPulse index={index} style={styles.card}>
    <View style={styles.row}>
      <SkeletonBlock width={38} height={38} radius={19} />
      <View style={styles.texts}>
        <SkeletonBlock width="45%" height={11} />
        <SkeletonBlock width="30%" height={8} />
      </View>
    </View>
    <View style={styles.row}>
      {[0, 1, 2].map((stat) => (
        <SkeletonBlock key={stat} width={56} height={22} style={styles.stat} />
      ))}
    </View>
    <SkeletonBlock width="100%" height={150} />
  </SkeletonPulse>
);

/**
 * `texts` takes the width that the round block leaves, so the 45% and 30% of its lines are
 * measured against that and not the whole card. The margin below the card keeps a column of
 * placeholders apart, as they are returned as a bare array.
 */
const styles = StyleSheet.create({
  card: {
    gap: space.l,
    marginBottom: space.s,
    padding: space.l,
    borderLeftWidth: 4,
    borderLeftColor: color.line,
    backgroundColor: color.card,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  texts: { flex: 1, gap: 7 },
  stat: { marginRight: space.l },
});

/*
 * Lists the pace of each kilometre with a bar that compares it to the fastest, whose bar is full.
 */
import { StyleSheet, View } from 'react-native';

import { chartColor, color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';

import { formatPace } from '../format';

/** The kilometres beside the fastest one. */
export function SplitsCard({ splits }: { splits: readonly number[] }) {
  // Paces are seconds per kilometre, so the smallest is the fastest. An empty list gives Infinity,
  // which does no harm because no row is drawn then.
  const fastest = Math.min(...splits);
  return (
    <Card title="SPLITS">
      <View>
        {splits.map((split, index) => {
          // Equal splits all count: two kilometres at the best pace are both highlighted.
          const isFastest = split === fastest;
          // Slower means shorter: beside a fastest split of 300, one of 360 gets 300 / 360, a bar
          // of 83%.
          const part = Math.round(Math.min(1, fastest / split) * 100);
          return (
            <View key={index} style={styles.row}>
              <AppText type="small" color="muted" style={styles.km}>
                km {index + 1}
              </AppText>
              <View style={styles.track}>
                <View style={[styles.bar, isFastest && styles.fastest, { width: `${part}%` }]} />
              </View>
              <AppText type="figureS" color={isFastest ? 'accent' : 'text'} align="right" style={styles.pace}>
                {formatPace(split)}
              </AppText>
            </View>
          );
        })}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 32 },
  km: { minWidth: 44 },
  track: { flex: 1, height: 8, borderRadius: radius.pill, backgroundColor: color.control },
  bar: { height: 8, borderRadius: radius.pill, backgroundColor: chartColor.slowerSplit },
  fastest: { backgroundColor: color.accent },
  pace: { minWidth: 76 },
});

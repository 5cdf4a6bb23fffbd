/*
 * Puts four figures of a session into a raised card, each as a large value above its caption. The
 * duration comes as a prop of its own, beside the stats that hold the other three.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';

import type { SessionStats } from '../../sessionRecords';
import { formatElapsed, formatVolume } from '../texts';

interface StatsPanelProps {
  stats: SessionStats;
  durationSec: number;
}

/** What a session came to. */
export function StatsPanel({ stats, durationSec }: StatsPanelProps) {
  // Each value is made into text here, so the markup below treats them alike: 3 completed of 5
  // exercises becomes "3/5". The label is also the React key, so no two may be the same.
  const figures = [
    { value: formatElapsed(durationSec), label: 'Duration' },
    { value: `${stats.exercisesCompleted}/${stats.exercisesTotal}`, label: 'Exercises' },
    { value: String(stats.totalSetsCompleted), label: 'Sets done' },
    { value: formatVolume(stats.totalVolumeKg), label: 'Volume' },
  ];
  return (
    <Card isRaised title="Session Summary">
      <View style={styles.figures}>
        {figures.map(({ value, label }) => (
          <View key={label} style={styles.figure}>
            <AppText type="figureM" numberOfLines={1} adjustsFontSizeToFit>
              {value}
            </AppText>
            <AppText type="caption" color="muted">
              {label}
            </AppText>
          </View>
        ))}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: space.s },
  figure: { flexGrow: 1 },
});

import { StyleSheet, View } from 'react-native';

import { formatPace } from '@/running/format';
import { openSection } from '@/shell/navigation';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { Card } from '@/shell/widgets/Card';
import type { RunningWeek } from '../summary';
import { timeOrDash } from './format';

export function PredictionsPanel({ est5kS, est10kS, bestPaceSPerKm }: RunningWeek) {
  const figures = [
    ['5K', timeOrDash(est5kS)],
    ['10K', timeOrDash(est10kS)],
    ['BEST PACE', formatPace(bestPaceSPerKm)],
  ];
  return (
    <Card
      icon="timer-outline"
      title="RACE PREDICTIONS"
      onPress={() => openSection('/(tabs)/progress', { segment: 'running' })}
    >
      <View style={styles.figures}>
        {figures.map(([label, value]) => (
          <View key={label} style={styles.figure}>
            <AppText type="figureM" numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.72}>
              {value}
            </AppText>
            <AppText type="over" color="muted">
              {label}
            </AppText>
          </View>
        ))}
      </View>
      <AppText type="caption" color="muted">
        Riegel estimate from your best effort, for a race today
      </AppText>
    </Card>
  );
}

const styles = StyleSheet.create({
  figures: { flexDirection: 'row', gap: space.s },
  figure: { flexGrow: 1 },
});

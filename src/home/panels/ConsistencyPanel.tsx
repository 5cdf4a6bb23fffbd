import { StyleSheet, View } from 'react-native';

import { openSection } from '@/shell/navigation';
import { heatColor, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { Card } from '@/shell/widgets/Card';
import type { ActiveDay, NutritionToday } from '../summary';
import { PanelFigure } from './PanelFigure';

interface ConsistencyPanelProps {
  streak: NutritionToday['streak'];
  days: readonly ActiveDay[];
}

const heatOf = ({ ran, loggedFood, weighedIn }: ActiveDay) =>
  heatColor[[ran, loggedFood, weighedIn].filter(Boolean).length];

export const ConsistencyPanel = ({ streak, days }: ConsistencyPanelProps) => (
  <Card icon="fire" title="STREAK & CONSISTENCY" onPress={() => openSection('/(tabs)/nutrition')}>
    <PanelFigure value={streak.currentDays} unit="day food streak">
      <AppText type="small" color="muted">{`best ${streak.longestDays}`}</AppText>
    </PanelFigure>
    <View style={styles.days}>
      {days.map((day) => (
        <View key={day.date} style={[styles.day, { backgroundColor: heatOf(day) }]} />
      ))}
    </View>
    <AppText type="caption" color="muted">
      Last 14 days · run + food + weigh-in
    </AppText>
  </Card>
);

const styles = StyleSheet.create({
  days: { flexDirection: 'row', gap: space.xs },
  day: { flex: 1, aspectRatio: 1, borderRadius: radius.mark },
});

/*
 * Shows what was eaten over a chosen number of days as charts, with the goal beside them. The
 * range is the only state held here: changing it makes `useHistory` deliver other days, and
 * `content` picks what to draw from them. The goal loads separately and the screen doesn't wait
 * for it.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { router } from 'expo-router';

import { Chip, ChipRow } from '@/shell/form';
import { useBottomSpace } from '@/shell/useBottomSpace';
import { color, space } from '@/shell/theme';
import { EmptyState } from '@/shell/widgets/EmptyState';
import { ScreenHeader } from '@/shell/widgets/ScreenHeader';

import { goBack } from '../../goBack';
import { useNutritionStore } from '../../store';
import { useFirstLoad } from '../../useFirstLoad';
import { Unknown } from '@/shell/widgets/waiting/Unknown';
import { whileTracking } from '../../widgets/whileTracking';
import { HISTORY_RANGES } from '../figures';
import { useHistory } from '../useHistory';
import { IntakeCharts } from '../widgets/IntakeCharts';

/** What somebody has eaten, over months. */
export const HistoryScreen = whileTracking(function History() {
  const bottomSpace = useBottomSpace();
  // Starts at 90 days, which must be one of `HISTORY_RANGES` or no chip would be selected.
  const [range, setRange] = useState<number>(90);
  const { days, hasFailed, retry } = useHistory(range);
  const goal = useNutritionStore((store) => store.goal);
  // The result is ignored on purpose: without a goal the charts still get their days, and null in
  // its place.
  useFirstLoad(useNutritionStore((store) => store.fetchGoal));

  // The order of the cases matters. Missing days mean that nothing is known yet or the load
  // failed, and only a list that is there but empty means no meals.
  const content = () => {
    if (!days) return <Unknown what="Your meals" heights={[52, 260, 240]} hasFailed={hasFailed} onRetry={retry} />;
    if (days.length === 0) {
      // Offers a way to log a meal, as an empty history has nothing else to act on.
      const log = { label: 'Log a meal', onPress: () => router.push('/nutrition/food-search') };
      return <EmptyState icon="food-apple-outline" title="No meals logged in this period yet." actions={[log]} />;
    }
    // Another range begins at its newest day.
    return <IntakeCharts key={range} days={days} goal={goal} />;
  };

  return (
    <View style={styles.screen}>
      <ScreenHeader title="Intake history" onBack={() => goBack('/nutrition/coach')}>
        <ChipRow>
          {HISTORY_RANGES.map((one) => (
            <Chip key={one.days} label={one.label} selected={one.days === range} onPress={() => setRange(one.days)} />
          ))}
        </ChipRow>
      </ScreenHeader>
      <ScrollView contentContainerStyle={[styles.content, { paddingBottom: bottomSpace }]}>{content()}</ScrollView>
    </View>
  );
});

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: color.ground },
  content: { gap: space.s, paddingTop: space.l, paddingHorizontal: space.l },
});

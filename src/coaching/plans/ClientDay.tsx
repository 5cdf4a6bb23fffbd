import { StyleSheet, View } from 'react-native';

import { color, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import type { PlanDay } from '../planRecords';
import { DayBadge } from './DayBadge';
import { PlanExerciseRow } from './PlanExerciseRow';

/** One training day, as the client follows it. */
export function ClientDay({ day }: { day: PlanDay }) {
  const { name, dayNumber, notes, exercises } = day;
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <DayBadge {...day} />
        <AppText type="head" role="heading" aria-level={3} numberOfLines={1} style={styles.name}>
          {name || `Day ${dayNumber}`}
        </AppText>
      </View>
      {notes !== '' && (
        <AppText type="small" color="soft" style={styles.notes}>
          {notes}
        </AppText>
      )}
      {exercises.length === 0 && (
        <AppText type="small" color="muted">
          No exercises added yet
        </AppText>
      )}
      {exercises.map((exercise, index) => (
        <PlanExerciseRow key={exercise.id} exercise={exercise} position={index + 1} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: space.s, padding: space.l, borderRadius: radius.card, backgroundColor: color.card },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  name: { flex: 1 },
  notes: { fontStyle: 'italic' },
});

/*
 * Shows a training day read-only in a card: badge and name on top, then the notes, then the
 * exercises in the order of the day's list. Empty notes take no space, while an empty exercise
 * list is replaced by a sentence saying so.
 */
import { StyleSheet, View } from 'react-native';

import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Card } from '@/shell/widgets/Card';

import type { PlanDay } from '../planRecords';
import { DayBadge } from './DayBadge';
import { PlanExerciseRow } from './PlanExerciseRow';

/** One training day, as the client follows it. */
export function ClientDay({ day }: { day: PlanDay }) {
  // The name may be an empty string, which || replaces: day 3 without a name is headed "Day 3".
  // Exercises are numbered by their place in the list, from 1.
  const { name, dayNumber, notes, exercises } = day;
  return (
    <Card style={styles.day}>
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
    </Card>
  );
}

const styles = StyleSheet.create({
  day: { gap: space.s },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.m },
  name: { flex: 1 },
  notes: { fontStyle: 'italic' },
});

/*
 * Shows one exercise of a plan day: its position, name, muscle group and notes, and at the right
 * the sets, reps and weight. The right part is left out for activities, whose sets and reps tell
 * nothing.
 */
import { StyleSheet, View } from 'react-native';

import { kilograms } from '@/core/format';
import { space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { muscleGroupIn } from '../muscleGroup';
import type { PlanExercise } from '../planRecords';
import { isCardio } from './cardio';

export interface PlanExerciseRowProps {
  exercise: PlanExercise;
  /** Counted from 1. */
  position: number;
}

export function PlanExerciseRow({ exercise, position }: PlanExerciseRowProps) {
  // One set of one rep without weight also counts as an activity, whatever the exercise is. So 1×1
  // at 0 kg shows no amount, 1×1 at 100 kg does, and 3×10 at 0 kg shows "3×10" with no weight
  // below.
  const { exerciseDetail, sets, reps, weightKg, notes } = exercise;
  // Its notes say how long, how far and how fast.
  const isActivity = isCardio(exerciseDetail) || (sets * reps === 1 && weightKg === 0);
  // Shortened before the test for empty text, so a field that starts with a full stop gives no
  // blank line.
  const muscleGroup = muscleGroupIn(exerciseDetail.muscleGroup);
  return (
    <View style={styles.row}>
      <AppText type="figureS" color="muted" style={styles.position}>
        {position}
      </AppText>
      <View style={styles.texts}>
        <AppText type="bodyStrong" numberOfLines={1}>
          {exerciseDetail.name || 'Exercise'}
        </AppText>
        {muscleGroup !== '' && (
          <AppText type="caption" color="muted" numberOfLines={1}>
            {muscleGroup}
          </AppText>
        )}
        {notes !== '' && (
          <AppText type="small" color="soft">
            {notes}
          </AppText>
        )}
      </View>
      {!isActivity && (
        <View style={styles.amount}>
          <AppText type="figureS">
            {sets}×{reps}
          </AppText>
          {weightKg > 0 && (
            <AppText type="caption" color="muted">
              {kilograms(weightKg)}
            </AppText>
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.m, paddingVertical: space.s },
  position: { width: 20 },
  texts: { flex: 1, gap: 2 },
  amount: { alignItems: 'flex-end' },
});

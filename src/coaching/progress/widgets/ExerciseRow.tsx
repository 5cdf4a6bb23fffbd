/*
 * Draws one exercise as a row to tap: name, muscle group and last log on the left, the personal
 * record on the right. What counts as the record depends on the exercise, so value, unit and hint
 * are chosen together first and then laid out the same way for each kind.
 */
import { StyleSheet, View } from 'react-native';

import { countOf, decimal, kilograms } from '@/core/format';
import { capitalized } from '@/running/capitalized';
import { size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { muscleGroupIn } from '../../muscleGroup';
import type { ProgressExerciseSummary } from '../../progressRecords';
import { relativeDate, unitOf } from '../texts';

interface ExerciseRowProps {
  exercise: ProgressExerciseSummary;
  onPress(): void;
}

/** An exercise and its record. */
export function ExerciseRow({ exercise, onPress }: ExerciseRowProps) {
  const { exerciseName, sessionCount, lastSessionDate, prWeightKg, pr1rm, prReps, isTimed } = exercise;
  // May come out empty, and then its line is left out altogether.
  const muscleGroup = muscleGroupIn(exercise.muscleGroup);
  // A record of 0 kg means that no weight was ever used.
  const hasWeights = prWeightKg > 0;
  // Weight is the record only for lifts that are counted in reps: a best of 100 reads "100 kg"
  // with the estimated 1RM beneath. A plank held for 60 seconds with 20 kg reads "60 sec" and
  // names the weight as a hint, and 12 pull-ups without any read "12 reps" and "bodyweight".
  const record =
    hasWeights && !isTimed
      ? { value: prWeightKg, unit: 'kg', hint: `~${decimal(pr1rm)} kg 1RM` }
      : {
          value: prReps,
          unit: unitOf(exercise, prReps),
          hint: hasWeights ? `up to ${kilograms(prWeightKg)}` : 'bodyweight',
        };
  // Each text on the left is cut to one line, so a long name can't push the record out of the row.
  return (
    <Touchable role="button" onPress={onPress} style={styles.row}>
      <View style={styles.texts}>
        <AppText type="bodyStrong" numberOfLines={1}>
          {exerciseName}
        </AppText>
        {muscleGroup !== '' && (
          <AppText type="caption" color="soft" numberOfLines={1}>
            {capitalized(muscleGroup)}
          </AppText>
        )}
        <AppText type="caption" color="muted" numberOfLines={1}>
          {`${countOf(sessionCount, 'log')} · last ${relativeDate(lastSessionDate)}`}
        </AppText>
      </View>
      <View style={styles.record}>
        <View style={styles.best}>
          <AppText type="over" color="muted">
            PR
          </AppText>
          <AppText type="figureS">
            {record.value}
            <AppText type="caption" color="muted">{` ${record.unit}`}</AppText>
          </AppText>
        </View>
        <AppText type="caption" color="muted">
          {record.hint}
        </AppText>
      </View>
      <Icon name="chevron-right" size={size.iconMedium} color="muted" />
    </Touchable>
  );
}

/**
 * The texts take all the width that the record and the arrow leave. The minimum height keeps a row
 * easy to tap when it has no muscle group.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 64,
    paddingVertical: space.s,
    paddingHorizontal: space.l,
  },
  texts: { flex: 1 },
  record: { alignItems: 'flex-end' },
  best: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
});

/*
 * Draws a set as one line of text without any controls: the planned values until it is completed,
 * then those that were logged. It takes the same row data as the coach's `SetRow`, but has no
 * callbacks, so it can't change anything.
 */
import { StyleSheet, View } from 'react-native';

import { kilograms } from '@/core/format';
import { doneSetGround, radius, sessionColor, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';

import type { SessionSetLog } from '../../sessionRecords';
import { amountText } from '../texts';

interface FollowedSetProps {
  setNumber: number;
  set: SessionSetLog | null;
  targetReps: number | null;
  /** Of a timed exercise. */
  isInSeconds: boolean;
  targetWeight: number;
}

/** One set as the client sees it. */
export function FollowedSet({ setNumber, set, targetReps, isInSeconds, targetWeight }: FollowedSetProps) {
  const isCompleted = set?.isCompleted ?? false;
  const doneWeight = set?.weightKgActual ?? null;
  // A planned weight of 0 becomes null and reads "BW". A completed set with 0 logged keeps its 0
  // and is shown in kilograms; only a missing weight reads "BW" there.
  const weight = isCompleted ? doneWeight : targetWeight || null;
  // Once completed, missing repetitions show as a dash and don't fall back to the target, which
  // would pass off the plan as done.
  const reps = isCompleted ? (set?.repsActual ?? null) : targetReps;
  return (
    <View style={[styles.row, isCompleted && styles.done]}>
      <AppText type="figureS" color="muted" style={styles.number}>
        {setNumber}
      </AppText>
      <AppText type="figureS" color={isCompleted ? sessionColor.completed : 'muted'} style={styles.values}>
        {`${amountText(reps, isInSeconds)} × ${weight === null ? 'BW' : kilograms(weight)}`}
      </AppText>
      {isCompleted && <Icon name="check-circle" size={size.iconMedium} color={sessionColor.completed} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 40,
    paddingHorizontal: space.s,
    borderRadius: radius.inner,
  },
  done: { backgroundColor: doneSetGround },
  number: { width: 29 },
  values: { flex: 1 },
});

import { StyleSheet, View } from 'react-native';

import { doneSetGround, radius, sessionColor, size, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';

import type { SessionSetLog } from '../../sessionRecords';

interface FollowedSetProps {
  setNumber: number;
  set: SessionSetLog | null;
  targetReps: number | null;
  targetWeight: number;
}

/** One set as the client sees it. */
export function FollowedSet({ setNumber, set, targetReps, targetWeight }: FollowedSetProps) {
  const isCompleted = set?.isCompleted ?? false;
  const doneWeight = set?.weightKgActual ?? null;
  const weight = isCompleted ? doneWeight : targetWeight || null;
  const reps = isCompleted ? set?.repsActual : targetReps;
  return (
    <View style={[styles.row, isCompleted && styles.done]}>
      <AppText type="figureS" color="muted" style={styles.number}>
        {setNumber}
      </AppText>
      <AppText type="figureS" color={isCompleted ? sessionColor.completed : 'muted'} style={styles.values}>
        {`${reps ?? '—'} × ${weight === null ? 'BW' : `${weight}kg`}`}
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

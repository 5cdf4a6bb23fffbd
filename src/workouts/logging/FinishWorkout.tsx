import { StyleSheet } from 'react-native';

import { space } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { Button } from '@/shell/widgets/Button';
import { StillView } from '@/shell/widgets/press/StillView';

import type { WorkoutExerciseItem } from '../records';
import { isAllDone, type Training } from './todaysSets';
import { useTrainingDay } from './trainingDay';

interface FinishWorkoutProps {
  workoutId: string;
  items: readonly WorkoutExerciseItem[];
  training: Training;
  onFinish(): void;
}

/** Where the viewer says that a workout with an open end is over. Shows as long as no set waits to be done. */
export function FinishWorkout({ workoutId, items, training, onFinish }: FinishWorkoutProps) {
  const hasOpenEnd = useTrainingDay((day) => day.openEndIds.includes(workoutId));
  const rest = useTrainingDay((day) => day.rest);
  // It comes and moves with the rest after a set, and the second tap of a double tap must not hit it.
  const isSettling = useIsSettling(rest?.triggeredAt);
  if (!hasOpenEnd || !isAllDone(items, training)) return null;
  return (
    <StillView isStill={isSettling} style={styles.place}>
      <Button label="Finish workout" kind="tonal" stretch onPress={onFinish} />
    </StillView>
  );
}

const styles = StyleSheet.create({ place: { paddingHorizontal: space.l, paddingBottom: space.l } });

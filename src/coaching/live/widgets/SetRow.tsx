import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { color, doneSetGround, radius, sessionColor, size } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { StillView } from '@/shell/widgets/StillView';
import { Touchable } from '@/shell/widgets/Touchable';
import { WorkoutValueStepper } from '@/workouts/logging/WorkoutValueStepper';

import type { SessionSetLog } from '../../sessionRecords';
import type { SetValues } from '../store';
import { SwipeToUndo } from './SwipeToUndo';

interface SetRowProps {
  exerciseName: string;
  setNumber: number;
  /** Null for one that was never logged. */
  set: SessionSetLog | null;
  targetReps: number | null;
  /** Of a timed exercise. */
  isInSeconds: boolean;
  targetWeight: number;
  /** The next set to do. */
  isCurrent: boolean;
  /** It lies on the card of the exercise that is being done. */
  isOnRaised: boolean;
  /** Takes no touches for the moment, and looks as before. */
  disabled: boolean;
  onComplete(done: SetValues): void;
  onUndo(): void;
}

/**
 * What is entered stays when an answer arrives: only the values of a set that was logged take its place. So a set that
 * couldn't be saved opens again with what was entered.
 */
function useEntries(set: SessionSetLog | null, target: SetValues) {
  const [state, setState] = useState({ set, reps: set?.repsActual ?? target.reps, weightKg: target.weightKg });
  const { repsActual = null, weightKgActual = null } = set ?? {};
  if (state.set !== set) {
    setState({ set, reps: repsActual ?? state.reps, weightKg: weightKgActual ?? state.weightKg });
  }
  const change = (values: Partial<SetValues>) => setState((now) => ({ ...now, ...values }));
  return [{ reps: repsActual ?? state.reps, weightKg: weightKgActual ?? state.weightKg }, change] as const;
}

/** One set as the coach logs it: enter what was done, then tap the check. */
export function SetRow({ exerciseName, setNumber, set, targetReps, isInSeconds, targetWeight, ...row }: SetRowProps) {
  const { isCurrent, isOnRaised, disabled, onComplete, onUndo } = row;
  const [done, change] = useEntries(set, { reps: targetReps ?? 0, weightKg: targetWeight });
  const isCompleted = set?.isCompleted ?? false;
  const isSettling = useIsSettling(isCompleted);
  const name = `${exerciseName} set ${setNumber}`;
  const open = isCurrent ? 'high' : isOnRaised ? 'control' : 'raised';
  const stepper = { disabled: isCompleted, ground: isCompleted ? 'transparent' : open } as const;

  const undo = () => {
    change({ weightKg: targetWeight });
    onUndo();
  };
  return (
    <StillView isStill={disabled || isSettling}>
      <SwipeToUndo isDone={isCompleted} onUndo={undo}>
        <View style={[styles.row, isCurrent && styles.current, isCompleted && styles.done]}>
          <AppText type="figureS" color="muted" style={styles.number}>
            {setNumber}
          </AppText>
          <View style={styles.reps}>
            <WorkoutValueStepper
              {...stepper}
              accessibilityLabel={`${name} ${isInSeconds ? 'seconds' : 'reps'}`}
              value={done.reps}
              step={isInSeconds ? 5 : 1}
              onChange={(reps) => change({ reps })}
            />
          </View>
          <AppText type="small" color="muted" align="center" style={styles.times}>
            ×
          </AppText>
          <View style={styles.weight}>
            <WorkoutValueStepper
              {...stepper}
              accessibilityLabel={`${name} weight`}
              value={done.weightKg}
              step={2.5}
              unit="kg"
              onChange={(weightKg) => change({ weightKg })}
            />
          </View>
          <View style={styles.air} />
          <Touchable
            role="checkbox"
            aria-checked={isCompleted}
            aria-label={`${isCompleted ? 'Undo' : 'Complete'} ${name}`}
            // What is still being typed counts.
            onPressIn={Keyboard.dismiss}
            onPress={() => (isCompleted ? undo() : onComplete(done))}
            reach={(size.touch - MARK) / 2}
            style={[styles.mark, isCompleted ? styles.checked : styles.ring, isCurrent && styles.currentRing]}
          >
            {isCompleted && <Icon name="check-bold" size={size.iconMedium} color="onAccent" />}
          </Touchable>
        </View>
      </SwipeToUndo>
    </StillView>
  );
}

const MARK = 32;

// The row's parts share what a narrow phone lacks: first the air between them, then the steppers.
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 46, paddingHorizontal: 8, borderRadius: radius.inner },
  current: { backgroundColor: color.control },
  done: { backgroundColor: doneSetGround },
  number: { flexShrink: 4, flexBasis: 29, minWidth: 24 },
  reps: { flexGrow: 1, flexShrink: 1, flexBasis: 92, minWidth: 80, alignSelf: 'stretch' },
  times: { flexShrink: 20, flexBasis: 38, minWidth: 14 },
  weight: { flexGrow: 1, flexShrink: 1, flexBasis: 118, minWidth: 108, alignSelf: 'stretch' },
  air: { flexShrink: 20, flexBasis: 15, minWidth: 8 },
  mark: { width: MARK, height: MARK, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  ring: { borderWidth: 2, borderColor: color.faint },
  currentRing: { borderColor: color.soft },
  checked: { backgroundColor: sessionColor.completed },
});

import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';

import { color, disabledOpacity, doneSetGround, duration, radius, sessionColor, size } from '@/shell/theme';
import { useIsSettling } from '@/shell/useIsSettling';
import { Eased } from '@/shell/widgets/look/Eased';
import { Icon } from '@/shell/widgets/Icon';
import { StillView } from '@/shell/widgets/press/StillView';
import { Touchable } from '@/shell/widgets/Touchable';
import { SetFields } from '@/exercises/sets/SetFields';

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

  const undo = () => {
    change({ weightKg: targetWeight });
    onUndo();
  };
  return (
    <StillView isStill={disabled || isSettling}>
      <SwipeToUndo isDone={isCompleted} onUndo={undo}>
        <View style={[styles.row, isCurrent && styles.current, isCompleted && styles.done]}>
          <SetFields
            name={name}
            setNumber={setNumber}
            values={done}
            isInSeconds={isInSeconds}
            disabled={isCompleted}
            ground={isCompleted ? 'transparent' : open}
            ink="muted"
            onChange={change}
          />
          {/* One that has to wait fades only when that takes longer than a moment. */}
          <Eased at={disabled ? 1 : 0} opacity={[1, disabledOpacity]} duration={duration.slow}>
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
          </Eased>
        </View>
      </SwipeToUndo>
    </StillView>
  );
}

const MARK = 32;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 46, paddingHorizontal: 8, borderRadius: radius.inner },
  current: { backgroundColor: color.control },
  done: { backgroundColor: doneSetGround },
  mark: { width: MARK, height: MARK, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  ring: { borderWidth: 2, borderColor: color.faint },
  currentRing: { borderColor: color.soft },
  checked: { backgroundColor: sessionColor.completed },
});

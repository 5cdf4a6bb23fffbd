import { useImperativeHandle, useRef, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';

import { AppText } from '@/shell/widgets/AppText';
import type { Ink } from '@/shell/widgets/look/ink';

import { REPS, WEIGHT_KG } from './setNumbers';
import { WorkoutValueStepper, type StepperHandle } from './WorkoutValueStepper';

/** What was done in one set. */
export interface SetValues {
  /** Seconds where the exercise is for time. */
  reps: number;
  weightKg: number;
}

export interface SetFieldsHandle {
  /**
   * What was done, with what is still being typed. Null where the set can't be ticked off like this, since a value can't
   * be read or there are no repetitions: the field to put that right is open then.
   */
  read(): SetValues | null;
}

interface SetFieldsProps {
  ref?: Ref<SetFieldsHandle>;
  /** "Squat set 1" */
  name: string;
  setNumber: number;
  values: SetValues;
  /** The exercise is for time, and counts seconds in place of repetitions. */
  isInSeconds?: boolean;
  isReadOnly?: boolean;
  disabled: boolean;
  /** The colour of the steppers' ground. */
  ground: Ink;
  /** The colour of the set's number and of the "×". */
  ink: Ink;
  onChange(values: Partial<SetValues>): void;
}

/** The columns of a set wherever sets are logged. They stand in a row, before what ticks the set off. */
export function SetFields({ ref, ...props }: SetFieldsProps) {
  const { name, setNumber, values, isInSeconds = false, isReadOnly = false, disabled, ground, ink, onChange } = props;
  const repsStepper = useRef<StepperHandle>(null);
  const weightStepper = useRef<StepperHandle>(null);
  useImperativeHandle(ref, () => ({
    read() {
      const weightKg = weightStepper.current!.read();
      const reps = repsStepper.current!.read();
      if (reps === null || weightKg === null) return null;
      if (reps > 0) return { reps, weightKg };
      repsStepper.current!.type();
      return null;
    },
  }));
  const labelOf = (value: string) => `${name} ${value}${isReadOnly ? ', read only' : ''}`;
  return (
    <>
      <AppText type="figureS" color={ink} style={styles.number}>
        {setNumber}
      </AppText>
      <View style={styles.reps}>
        <WorkoutValueStepper
          ref={repsStepper}
          disabled={disabled}
          ground={ground}
          accessibilityLabel={labelOf(isInSeconds ? 'seconds' : 'reps')}
          value={values.reps}
          step={isInSeconds ? 5 : 1}
          max={REPS.max}
          onChange={(reps) => onChange({ reps })}
        />
      </View>
      <AppText type="small" color={ink} align="center" style={styles.times}>
        ×
      </AppText>
      <View style={styles.weight}>
        <WorkoutValueStepper
          ref={weightStepper}
          disabled={disabled}
          ground={ground}
          accessibilityLabel={labelOf('weight')}
          value={values.weightKg}
          step={2.5}
          unit="kg"
          max={WEIGHT_KG.max}
          onChange={(weightKg) => onChange({ weightKg })}
        />
      </View>
      <View style={styles.air} />
    </>
  );
}

// On a narrow phone the air between the columns shrinks first, then the steppers.
const styles = StyleSheet.create({
  number: { flexShrink: 4, flexBasis: 29, minWidth: 18 },
  reps: { flexGrow: 1, flexShrink: 1, flexBasis: 92, minWidth: 74, alignSelf: 'stretch' },
  times: { flexShrink: 20, flexBasis: 38, minWidth: 12 },
  weight: { flexGrow: 1, flexShrink: 1, flexBasis: 118, minWidth: 100, alignSelf: 'stretch' },
  air: { flexShrink: 20, flexBasis: 15, minWidth: 8 },
});

import { StyleSheet, View } from 'react-native';

import { AppText } from '@/shell/widgets/AppText';
import type { Ink } from '@/shell/widgets/look/ink';

import { WorkoutValueStepper } from './WorkoutValueStepper';

/** What was done in one set. */
export interface SetValues {
  /** Seconds, of an exercise for time. */
  reps: number;
  weightKg: number;
}

interface SetFieldsProps {
  /** "Squat set 1" */
  name: string;
  setNumber: number;
  values: SetValues;
  /** Of an exercise for time, which counts seconds where others count repetitions. */
  isInSeconds?: boolean;
  isReadOnly?: boolean;
  disabled: boolean;
  /** What the steppers lie on. */
  ground: Ink;
  /** Of the number and the "×". */
  ink: Ink;
  onChange(values: Partial<SetValues>): void;
}

/** The columns of a set wherever sets are logged. They stand in a row, before what ticks the set off. */
export function SetFields(props: SetFieldsProps) {
  const { name, setNumber, values, isInSeconds = false, isReadOnly = false, disabled, ground, ink, onChange } = props;
  const labelOf = (value: string) => `${name} ${value}${isReadOnly ? ', read only' : ''}`;
  return (
    <>
      <AppText type="figureS" color={ink} style={styles.number}>
        {setNumber}
      </AppText>
      <View style={styles.reps}>
        <WorkoutValueStepper
          disabled={disabled}
          ground={ground}
          accessibilityLabel={labelOf(isInSeconds ? 'seconds' : 'reps')}
          value={values.reps}
          step={isInSeconds ? 5 : 1}
          max={10_000}
          onChange={(reps) => onChange({ reps })}
        />
      </View>
      <AppText type="small" color={ink} align="center" style={styles.times}>
        ×
      </AppText>
      <View style={styles.weight}>
        <WorkoutValueStepper
          disabled={disabled}
          ground={ground}
          accessibilityLabel={labelOf('weight')}
          value={values.weightKg}
          step={2.5}
          unit="kg"
          max={100_000}
          onChange={(weightKg) => onChange({ weightKg })}
        />
      </View>
      <View style={styles.air} />
    </>
  );
}

// They share what a narrow phone lacks: first the air between them, then the steppers.
const styles = StyleSheet.create({
  number: { flexShrink: 4, flexBasis: 29, minWidth: 18 },
  reps: { flexGrow: 1, flexShrink: 1, flexBasis: 92, minWidth: 74, alignSelf: 'stretch' },
  times: { flexShrink: 20, flexBasis: 38, minWidth: 12 },
  weight: { flexGrow: 1, flexShrink: 1, flexBasis: 118, minWidth: 100, alignSelf: 'stretch' },
  air: { flexShrink: 20, flexBasis: 15, minWidth: 8 },
});

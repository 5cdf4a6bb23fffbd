import { StyleSheet, View } from 'react-native';

import { color, radius, size } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { workoutLoggingColors as colors } from './loggerLook';
import type { SetValues } from './setChanges';
import type { InlineSetRow } from './setRules';
import { WorkoutValueStepper } from './WorkoutValueStepper';

interface SetRowProps {
  exerciseName: string;
  row: InlineSetRow;
  /** The next set to do. */
  isCurrent: boolean;
  readOnly: boolean;
  onChange(values: Partial<SetValues>): void;
  /** Completes the set, or opens it again. */
  onToggle(): void;
}

export function SetRow({ exerciseName, row, isCurrent, readOnly, onChange, onToggle }: SetRowProps) {
  const { setNumber, reps, weightKg, isCompleted } = row;
  const name = `${exerciseName} set ${setNumber}`;
  const isFixed = readOnly || isCompleted;
  const stepper = {
    disabled: isFixed,
    ground: isFixed ? 'transparent' : isCurrent ? 'high' : 'raised',
  } as const;
  const labelOf = (value: string) => `${name} ${value}${readOnly ? ', read only' : ''}`;
  return (
    <View style={styles.row}>
      {isCurrent && <View style={styles.band} />}
      <AppText type="figureS" color={colors.subdued} style={styles.number}>
        {setNumber}
      </AppText>
      <View style={styles.reps}>
        <WorkoutValueStepper
          {...stepper}
          accessibilityLabel={labelOf('reps')}
          value={reps}
          step={1}
          max={10_000}
          onChange={(value) => onChange({ reps: value })}
        />
      </View>
      <AppText type="small" color={colors.subdued} align="center" style={styles.times}>
        ×
      </AppText>
      <View style={styles.weight}>
        <WorkoutValueStepper
          {...stepper}
          accessibilityLabel={labelOf('weight')}
          value={weightKg}
          step={2.5}
          unit="kg"
          max={100_000}
          onChange={(value) => onChange({ weightKg: value })}
        />
      </View>
      <View style={styles.air} />
      {readOnly ? (
        <View aria-hidden style={[styles.mark, styles.ring]} />
      ) : (
        <Touchable
          role="checkbox"
          aria-checked={isCompleted}
          aria-label={`${isCompleted ? 'Mark incomplete' : 'Complete'} ${name}`}
          onPress={onToggle}
          reach={(size.touch - MARK) / 2}
          style={[styles.mark, isCompleted ? styles.done : [styles.ring, isCurrent && styles.current]]}
        >
          {isCompleted && <Icon name="check-bold" size={size.iconMedium} color="onAccent" />}
        </Touchable>
      )}
    </View>
  );
}

const MARK = 32;

// The row's parts share what a narrow phone lacks: first the air between them, then the steppers.
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 46 },
  band: {
    position: 'absolute',
    inset: 0,
    left: -10,
    right: -10,
    borderRadius: radius.inner,
    backgroundColor: color.raised,
  },
  number: { flexShrink: 4, flexBasis: 29, minWidth: 24 },
  reps: { flexGrow: 1, flexShrink: 1, flexBasis: 92, minWidth: 80, alignSelf: 'stretch' },
  times: { flexShrink: 20, flexBasis: 38, minWidth: 14 },
  weight: { flexGrow: 1, flexShrink: 1, flexBasis: 118, minWidth: 108, alignSelf: 'stretch' },
  air: { flexShrink: 20, flexBasis: 15, minWidth: 8 },
  mark: { width: MARK, height: MARK, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  ring: { borderWidth: 2, borderColor: colors.subdued },
  current: { borderColor: colors.muted },
  done: { backgroundColor: colors.accent },
});

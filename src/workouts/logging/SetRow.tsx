import { useImperativeHandle, useRef, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';

import { SetFields, type SetFieldsHandle, type SetValues } from '@/exercises/sets/SetFields';
import { color, radius, size } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';
import { Touchable } from '@/shell/widgets/Touchable';

import { workoutLoggingColors as colors } from './loggerLook';
import type { InlineSetRow } from './setRules';

export interface SetRowHandle {
  /** Does what a tap on the circle does. */
  toggle(): void;
}

interface SetRowProps {
  ref?: Ref<SetRowHandle>;
  exerciseName: string;
  row: InlineSetRow;
  /** The next set to do. */
  isCurrent: boolean;
  readOnly: boolean;
  onChange(values: Partial<SetValues>): void;
  /** Completes the set, or opens it again. */
  onToggle(): void;
}

export function SetRow({ ref, exerciseName, row, isCurrent, readOnly, onChange, onToggle }: SetRowProps) {
  const { setNumber, isCompleted } = row;
  const name = `${exerciseName} set ${setNumber}`;
  const isFixed = readOnly || isCompleted;
  const fields = useRef<SetFieldsHandle>(null);
  const toggle = () => {
    if (isCompleted || fields.current!.read()) onToggle();
  };
  useImperativeHandle(ref, () => ({ toggle }));
  return (
    <View style={styles.row}>
      {isCurrent && <View style={styles.band} />}
      <SetFields
        ref={fields}
        name={name}
        setNumber={setNumber}
        values={row}
        isReadOnly={readOnly}
        disabled={isFixed}
        ground={isFixed ? 'transparent' : isCurrent ? 'high' : 'raised'}
        ink={colors.muted}
        onChange={onChange}
      />
      {readOnly ? (
        <View aria-hidden style={[styles.mark, styles.ring]} />
      ) : (
        <Touchable
          role="checkbox"
          aria-checked={isCompleted}
          aria-label={`${isCompleted ? 'Mark incomplete' : 'Complete'} ${name}`}
          onPress={toggle}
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
  mark: { width: MARK, height: MARK, alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill },
  ring: { borderWidth: 2, borderColor: colors.subdued },
  current: { borderColor: colors.muted },
  done: { backgroundColor: colors.accent },
});

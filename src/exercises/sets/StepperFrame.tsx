import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { radius, size } from '@/shell/theme';
import { Icon } from '@/shell/widgets/Icon';
import { inkValue, type Ink } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

interface StepProps {
  label: string;
  onPress(): void;
  disabled: boolean;
}

export interface StepperFrameProps {
  decrease: StepProps;
  increase: StepProps;
  ground: Ink;
  /** The value between the two buttons. */
  children: ReactNode;
}

function StepButton({ icon, label, onPress, disabled }: StepProps & { icon: 'minus' | 'plus' }) {
  return (
    <Touchable role="button" aria-label={label} disabled={disabled} onPress={onPress} style={styles.button}>
      {({ pressed }) => (
        <Icon name={icon} size={size.iconSmall} color={disabled ? 'faint' : pressed ? 'text' : 'muted'} />
      )}
    </Touchable>
  );
}

/** A value between a minus and a plus, which answer over the whole height of their row: more than what is drawn. */
export function StepperFrame({ decrease, increase, ground, children }: StepperFrameProps) {
  return (
    <View style={styles.frame}>
      <View style={[styles.ground, { backgroundColor: inkValue(ground) }]} />
      <StepButton icon="minus" {...decrease} />
      {children}
      <StepButton icon="plus" {...increase} />
    </View>
  );
}

/** The distance from the drawn ground to the edge of the row. */
export const STEPPER_AIR = 4;

const styles = StyleSheet.create({
  frame: { flexGrow: 1, flexDirection: 'row', alignItems: 'stretch', minHeight: size.touch },
  ground: { position: 'absolute', inset: 0, top: STEPPER_AIR, bottom: STEPPER_AIR, borderRadius: radius.inner },
  // On a narrow phone the buttons shrink before the value does.
  button: { flexBasis: 32, flexShrink: 100, minWidth: 28, alignItems: 'center', justifyContent: 'center' },
});

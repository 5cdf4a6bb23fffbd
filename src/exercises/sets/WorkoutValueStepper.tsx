import { useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react';
import { StyleSheet, View, type GestureResponderEvent } from 'react-native';

import { decimal } from '@/core/format';
import { color } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { FittedText } from '@/shell/widgets/FittedText';
import type { Ink } from '@/shell/widgets/look/ink';
import { Touchable } from '@/shell/widgets/Touchable';

import { StepperFrame } from './StepperFrame';
import { ValueField, type ValueFieldHandle } from './ValueField';

export interface StepperHandle extends ValueFieldHandle {
  /** Opens the field to type in. */
  type(): void;
}

export interface WorkoutValueStepperProps {
  ref?: Ref<StepperHandle>;
  value: number;
  /** What one tap takes away or adds. */
  step: number;
  accessibilityLabel: string;
  /** With "kg" fractions can be typed. */
  unit?: string;
  min?: number;
  max?: number;
  disabled?: boolean;
  /** What it lies on: lighter in a highlighted row, nothing where there is nothing left to change. */
  ground?: Ink;
  /** Gets a number between `min` and `max`. */
  onChange(value: number): void;
}

/** Sums such as 0.1 + 0.2 come out a little beside what they should be. */
const toHundredths = (value: number) => Number(value.toFixed(2));

/** A value to change by taps or by typing it. */
export function WorkoutValueStepper({
  ref,
  value,
  step,
  accessibilityLabel: label,
  unit,
  min = 0,
  max = Number.MAX_SAFE_INTEGER,
  disabled = false,
  ground = 'raised',
  onChange,
}: WorkoutValueStepperProps) {
  const [isTyping, setIsTyping] = useState(false);
  const shown = Number.isFinite(value) ? value : min;
  const text = decimal(shown, 2);
  const change = (wanted: number) => onChange(Math.min(max, Math.max(min, wanted)));

  // Who came by the keyboard goes on from here, and would otherwise begin at the top of the page again.
  const editButton = useRef<View>(null);
  const isByKeyboard = useRef(false);
  const type = ({ nativeEvent }: GestureResponderEvent) => {
    // A click without a finger or a mouse.
    isByKeyboard.current = 'detail' in nativeEvent && nativeEvent.detail === 0;
    setIsTyping(true);
  };
  useEffect(() => {
    if (isTyping || !isByKeyboard.current) return;
    isByKeyboard.current = false;
    editButton.current?.focus();
  }, [isTyping]);
  const endTyping = (typed: number | null, isLeft: boolean) => {
    if (isLeft) isByKeyboard.current = false;
    setIsTyping(false);
    if (typed !== null) change(typed);
  };
  const field = useRef<ValueFieldHandle>(null);
  useImperativeHandle(ref, () => ({
    read: () => (field.current ? field.current.read() : shown),
    type: () => setIsTyping(true),
  }));
  const number = { whole: unit !== 'kg', min, max, unit };
  if (isTyping) return <ValueField ref={field} label={label} value={shown} number={number} onEnd={endTyping} />;

  const written = unit ? `${text} ${unit}` : text;
  return (
    <View role="spinbutton" aria-label={label} aria-valuenow={shown} aria-valuetext={written} style={styles.stepper}>
      <StepperFrame
        ground={ground}
        decrease={{
          label: `Decrease ${label}`,
          disabled: disabled || shown <= min,
          onPress: () => change(toHundredths(shown - step)),
        }}
        increase={{
          label: `Increase ${label}`,
          disabled: disabled || shown >= max,
          onPress: () => change(toHundredths(shown + step)),
        }}
      >
        <Touchable
          ref={editButton}
          role="button"
          aria-label={`Edit ${label}`}
          accessibilityValue={{ text: written }}
          disabled={disabled}
          onPress={type}
          style={[styles.value, unit !== undefined && styles.withUnit]}
        >
          <View style={styles.figure}>
            <FittedText type="figureS" color={disabled ? 'soft' : color.text} minimumScale={0.5}>
              {text}
            </FittedText>
            {unit && (
              <AppText type="caption" color="soft">
                {unit}
              </AppText>
            )}
          </View>
        </Touchable>
      </StepperFrame>
    </View>
  );
}

const styles = StyleSheet.create({
  stepper: { flexGrow: 1 },
  value: { flexGrow: 1, flexShrink: 1, flexBasis: 28, minWidth: 0, justifyContent: 'center' },
  withUnit: { flexBasis: 54 },
  figure: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'center', gap: 3 },
});

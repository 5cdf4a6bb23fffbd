import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { color, radius, size } from '@/shell/theme';

import { workoutLoggingColors as colors } from './loggerLook';
import { STEPPER_AIR } from './StepperFrame';

interface ValueFieldProps {
  label: string;
  /** The value as it is now. */
  text: string;
  hasFractions: boolean;
  /** Called once, with what was typed. */
  onEnd(text: string): void;
}

/** Takes the place of a stepper while its value is typed. */
export function ValueField({ label, text: before, hasFractions, onEnd }: ValueFieldProps) {
  const typeStyles = useTypeStyles();
  const [text, setText] = useState(before);
  const hasEnded = useRef(false);

  const end = () => {
    if (hasEnded.current) return;
    hasEnded.current = true;
    onEnd(text);
  };
  // What was typed counts as well when the exercise is closed over it.
  const endWhenGone = useEffectEvent(() => {
    if (text !== before) end();
  });
  useLayoutEffect(() => () => endWhenGone(), []);

  return (
    <TextInput
      autoFocus
      selectTextOnFocus
      value={text}
      onChangeText={setText}
      onSubmitEditing={end}
      onBlur={end}
      aria-label={label}
      autoComplete="off"
      keyboardType={hasFractions ? 'decimal-pad' : 'number-pad'}
      returnKeyType="done"
      maxLength={12}
      cursorColor={colors.accent}
      selectionColor={colors.accent}
      style={[typeStyles.figureS, styles.field]}
    />
  );
}

const styles = StyleSheet.create({
  field: {
    flexGrow: 1,
    width: '100%',
    minWidth: 0,
    minHeight: size.touch - 2 * STEPPER_AIR,
    marginVertical: STEPPER_AIR,
    paddingVertical: 0,
    paddingHorizontal: 4,
    borderWidth: 2,
    borderColor: colors.accent,
    borderRadius: radius.inner,
    color: colors.text,
    backgroundColor: color.ground,
    textAlign: 'center',
    outlineWidth: 0,
  },
});

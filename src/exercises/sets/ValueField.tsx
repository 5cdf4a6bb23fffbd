import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { FieldProblem } from '@/shell/form/FieldProblem';
import { numberInput, readNumber, type NumberKind } from '@/shell/form/typedNumber';
import { color, radius, size } from '@/shell/theme';

import { STEPPER_AIR } from './StepperFrame';

interface ValueFieldProps {
  label: string;
  /** The value as it is now. */
  text: string;
  number: NumberKind;
  /** Called once, with what was typed; null for nothing new. `isLeft` when something else has the focus by then. */
  onEnd(value: number | null, isLeft: boolean): void;
}

/** Takes the place of a stepper while its value is typed. */
export function ValueField({ label, text: before, number, onEnd }: ValueFieldProps) {
  const typeStyles = useTypeStyles();
  const [text, setText] = useState(before);
  const hasEnded = useRef(false);

  const { value, problem } = readNumber(text, number);
  const end = (isLeft: boolean) => {
    // What can't be read stays to be mended, with what is wrong below it.
    if (hasEnded.current || problem) return;
    hasEnded.current = true;
    // The field shows a rounded value: to leave it as it was changes nothing.
    onEnd(text === before ? null : value, isLeft);
  };
  // What was typed counts as well when the exercise is closed over it.
  const endWhenGone = useEffectEvent(() => {
    if (text !== before) end(true);
  });
  useLayoutEffect(() => () => endWhenGone(), []);

  return (
    <View style={styles.place}>
      <TextInput
        autoFocus
        selectTextOnFocus
        value={text}
        onChangeText={setText}
        onSubmitEditing={() => end(false)}
        onBlur={() => end(true)}
        aria-label={label}
        {...numberInput(number)}
        returnKeyType="done"
        cursorColor={color.accent}
        selectionColor={color.accent}
        style={[typeStyles.figureS, styles.field]}
      />
      <FieldProblem problem={problem} />
    </View>
  );
}

const styles = StyleSheet.create({
  place: { flexGrow: 1, minWidth: 0 },
  field: {
    flexGrow: 1,
    width: '100%',
    minWidth: 0,
    minHeight: size.touch - 2 * STEPPER_AIR,
    marginVertical: STEPPER_AIR,
    paddingVertical: 0,
    paddingHorizontal: 4,
    borderWidth: 2,
    borderColor: color.accent,
    borderRadius: radius.inner,
    color: color.text,
    backgroundColor: color.ground,
    textAlign: 'center',
    outlineWidth: 0,
  },
});

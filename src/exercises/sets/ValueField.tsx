import { useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';

import { decimal } from '@/core/format';
import { useTypeStyles } from '@/shell/fonts/typeface';
import { FieldProblem } from '@/shell/form/FieldProblem';
import { numberInput, readNumber, type NumberKind } from '@/shell/form/typedNumber';
import { color, radius, size } from '@/shell/theme';

import { STEPPER_AIR } from './StepperFrame';

export interface ValueFieldHandle {
  /** Ends the typing and gives the value. Null where it can't be read: then the field has the focus, and stays. */
  read(): number | null;
}

interface ValueFieldProps {
  ref: Ref<ValueFieldHandle>;
  label: string;
  /** The value before anything is typed. */
  value: number;
  number: NumberKind;
  /** Called once, with what was typed; null for nothing new. `isLeft` when something else has the focus by then. */
  onEnd(value: number | null, isLeft: boolean): void;
}

/** Takes the place of a stepper while its value is typed. */
export function ValueField({ ref, label, value: former, number, onEnd }: ValueFieldProps) {
  const typeStyles = useTypeStyles();
  const input = useRef<TextInput>(null);
  const before = decimal(former, 2);
  const [text, setText] = useState(before);
  const hasEnded = useRef(false);

  const { value, problem } = readNumber(text, number);
  const end = (isLeft: boolean) => {
    // A text that can't be read stays in the field to be mended, with what is wrong below it.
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

  useImperativeHandle(ref, () => ({
    read() {
      end(true);
      if (!problem) return text === before ? former : (value ?? former);
      input.current?.focus();
      return null;
    },
  }));

  return (
    <View style={styles.place}>
      <TextInput
        ref={input}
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

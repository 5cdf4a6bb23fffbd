import { useRef, useState } from 'react';
import { StyleSheet, TextInput, View, type TextInputProps, type TextStyle } from 'react-native';

import { useTypeStyles } from '../fonts/typeface';
import { color, radius, size, space } from '../theme';
import { AppText } from '../widgets/AppText';
import { useTextHeight } from '../widgets/fields/useTextHeight';
import { FieldProblem } from './FieldProblem';
import { numberInput, readNumber, type NumberKind } from './typedNumber';

export interface LabelledFieldProps extends Omit<TextInputProps, 'style'> {
  label: string;
  value: string;
  onChangeText(text: string): void;
  /** For what the form is about, read at arm's length. */
  large?: boolean;
  /** For a number: which ones the field takes. It says so itself when the text is none of them. */
  number?: NumberKind;
}

/** As wide as its row. The label stays above, so that there is room for an example of what to type. */
export function LabelledField({ label, large, multiline, number, ...input }: LabelledFieldProps) {
  const typeStyles = useTypeStyles();
  const [isFocused, setIsFocused] = useState(false);
  const field = useRef<TextInput>(null);
  useTextHeight(field);
  return (
    <View style={styles.field}>
      <AppText type="over" color="muted" aria-hidden numberOfLines={1}>
        {label}
      </AppText>
      <TextInput
        aria-label={label}
        autoComplete="off"
        cursorColor={color.accent}
        selectionColor={color.accent}
        placeholderTextColor={color.muted}
        multiline={multiline}
        {...(number && numberInput(number))}
        {...input}
        ref={field}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={[
          large ? typeStyles.figureL : typeStyles.body,
          styles.input,
          large && styles.large,
          multiline && styles.multiline,
          isFocused && styles.focused,
        ]}
      />
      {number && <FieldProblem problem={readNumber(input.value, number).problem} />}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { flexShrink: 1, width: '100%', minWidth: 0, gap: space.s },
  input: {
    width: '100%',
    minHeight: size.field,
    paddingHorizontal: space.l,
    paddingVertical: 0,
    color: color.text,
    borderWidth: 1,
    borderColor: color.outline,
    borderRadius: radius.field,
    backgroundColor: color.card,
    outlineWidth: 0,
  },
  large: { minHeight: 72, paddingHorizontal: space.m },
  multiline: {
    minHeight: 2 * size.field,
    paddingVertical: space.m,
    textAlignVertical: 'top',
    // In a browser the field would keep its height; a phone's grows by itself.
    fieldSizing: 'content',
  } as TextStyle,
  focused: { borderColor: color.accent },
});

import { useState } from 'react';
import { StyleSheet, TextInput, type TextInputProps } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { numberInput, type NumberKind } from '@/shell/form/typedNumber';
import { color, radius, size } from '@/shell/theme';

interface NumberInputProps extends Omit<TextInputProps, 'style'> {
  /** What the number says, for a screen reader. */
  label: string;
  /** Whoever shows the field also says below its row what is wrong with the number. */
  number: NumberKind;
  value: string;
  onChangeText(text: string): void;
  /** For the one number of a sheet. */
  isLarge?: boolean;
}

/** A figure that is typed. All of it is selected when it takes the focus, so that typing replaces it. */
export function NumberInput({ label, number, isLarge, onFocus, onBlur, ...input }: NumberInputProps) {
  const typeStyles = useTypeStyles();
  const [isFocused, setIsFocused] = useState(false);
  return (
    <TextInput
      aria-label={label}
      {...numberInput(number)}
      returnKeyType="done"
      selectTextOnFocus
      cursorColor={color.accent}
      selectionColor={color.accent}
      placeholderTextColor={color.muted}
      {...input}
      onFocus={(event) => {
        setIsFocused(true);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        setIsFocused(false);
        onBlur?.(event);
      }}
      style={[
        isLarge ? typeStyles.figureM : typeStyles.figureS,
        styles.input,
        isLarge && styles.large,
        isFocused && styles.focused,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  input: {
    width: '100%',
    minWidth: 0,
    minHeight: size.touch,
    paddingVertical: 0,
    paddingHorizontal: 6,
    borderWidth: 2,
    borderColor: color.control,
    borderRadius: radius.field,
    color: color.text,
    backgroundColor: color.control,
    textAlign: 'center',
    outlineWidth: 0,
  },
  large: { minHeight: size.field },
  focused: { borderColor: color.accent },
});

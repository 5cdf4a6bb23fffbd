import type { Ref } from 'react';
import { StyleSheet, TextInput, type TextInputProps } from 'react-native';

import { useTypeStyles } from '@/shell/fonts/typeface';
import { color, radius, size, space } from '@/shell/theme';

/** Takes the title's place while it is edited. */
export function TitleField(field: TextInputProps & { ref?: Ref<TextInput> }) {
  const typeStyles = useTypeStyles();
  return (
    <TextInput
      placeholder="Exercise title"
      aria-label="Exercise title"
      returnKeyType="done"
      maxLength={200}
      placeholderTextColor={color.soft}
      cursorColor={color.accent}
      selectionColor={color.accent}
      {...field}
      style={[typeStyles.head, styles.field]}
    />
  );
}

const styles = StyleSheet.create({
  field: {
    flex: 1,
    minWidth: 0,
    height: size.touch,
    paddingVertical: 0,
    paddingHorizontal: space.m,
    borderRadius: radius.field,
    color: color.text,
    backgroundColor: color.smoke,
    outlineWidth: 0,
  },
});

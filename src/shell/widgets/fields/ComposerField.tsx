import { useRef, type RefObject } from 'react';
import { StyleSheet, TextInput, type TextInputProps, type TextStyle } from 'react-native';

import { useTypeStyles } from '../../fonts/typeface';
import { color, size, space, type } from '../../theme';
import { enterSends } from './enterSends';
import { useTextHeight } from './useTextHeight';

export interface ComposerFieldProps extends Omit<TextInputProps, 'multiline' | 'onKeyPress' | 'style'> {
  ref?: RefObject<TextInput | null>;
  /** What the field is for. */
  label: string;
  /** Given where Enter sends, for those who have a real keyboard. */
  onEnter?(): void;
}

const MOST_LINES = 5;

/** Where people write to each other: one line high, it grows with the text. */
export function ComposerField({ ref, label, onEnter, ...input }: ComposerFieldProps) {
  const typeStyles = useTypeStyles();
  const own = useRef<TextInput>(null);
  const field = ref ?? own;
  useTextHeight(field);
  return (
    <TextInput
      aria-label={label}
      placeholderTextColor={color.muted}
      cursorColor={color.accent}
      selectionColor={color.accent}
      {...input}
      ref={field}
      multiline
      onKeyPress={onEnter && enterSends(onEnter)}
      style={[typeStyles.body, composerFieldStyle, styles.input]}
    />
  );
}

/** Above and below the text. */
const AIR = (size.touch - type.body.lineHeight) / 2 - 1;

/** Also for what stands in the field's place. */
export const composerFieldStyle = {
  minHeight: size.touch,
  paddingHorizontal: space.l,
  paddingVertical: AIR,
  borderWidth: 1,
  borderColor: color.outline,
  borderRadius: size.touch / 2,
  backgroundColor: color.card,
} as const;

const styles = StyleSheet.create({
  input: {
    flex: 1,
    minWidth: 0,
    maxHeight: MOST_LINES * type.body.lineHeight + 2 * AIR + 2,
    color: color.text,
    textAlignVertical: 'center',
    outlineWidth: 0,
    // In a browser the field would keep its height; a phone's grows by itself.
    fieldSizing: 'content',
  } as TextStyle,
});

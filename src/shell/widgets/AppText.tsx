/*
 * Draws text in a type style and colour of the theme, with the caller's props laid over the
 * defaults. The order matters: the limit on growth stands before the spread, so a caller can set
 * another, as the ruler's labels do with 1, and `style` comes last to win over the rest.
 */
import { StyleSheet, Text, type TextProps } from 'react-native';

import { useTypeStyles } from '../fonts/typeface';
import { type, type TypeName } from '../theme';
import { inkStyle, type Ink } from './look/ink';
import './look/pageRules';

export interface AppTextProps extends TextProps {
  type?: TypeName;
  color?: Ink;
  align?: 'left' | 'center' | 'right';
}

/** Text that is large already grows less with the phone's own text size. */
const growthOf = (name: TypeName) => (type[name].fontSize >= type.title.fontSize ? 1.15 : undefined);

export function AppText({ type: name = 'body', color = 'text', align, style, ...text }: AppTextProps) {
  const styles = useTypeStyles();
  return (
    <Text
      maxFontSizeMultiplier={growthOf(name)}
      {...text}
      style={[styles[name], inkStyle(color), align && aligned[align], style]}
    />
  );
}

const aligned = StyleSheet.create({
  left: { textAlign: 'left' },
  center: { textAlign: 'center' },
  right: { textAlign: 'right' },
});

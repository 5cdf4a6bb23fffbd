import { Pressable, StyleSheet, View } from 'react-native';

import { color } from '../theme';
import type { TouchableProps } from './Touchable.types';
import { useTapGuard } from './press/useTapGuard';

export function Touchable({ reach, isQuiet, onPress, children, ...props }: TouchableProps) {
  const { 'aria-pressed': isPressed, 'aria-current': current } = props;
  const pressable = { 'aria-selected': isPressed ?? (current && true), ...props };
  const { style, disabled } = pressable;
  const press = useTapGuard(onPress);
  const drawsItself = typeof children === 'function' || typeof style === 'function';
  if (isQuiet || drawsItself || disabled || !(onPress || pressable.onLongPress)) {
    return (
      <Pressable hitSlop={reach} {...pressable} onPress={press}>
        {children}
      </Pressable>
    );
  }
  const { borderRadius } = StyleSheet.flatten(style) ?? {};
  return (
    <Pressable hitSlop={reach} {...pressable} onPress={press}>
      {({ pressed }) => (
        <>
          {children}
          {pressed && <View style={[styles.lighter, { borderRadius }]} />}
        </>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  lighter: { position: 'absolute', inset: 0, backgroundColor: color.pressed, pointerEvents: 'none' },
});

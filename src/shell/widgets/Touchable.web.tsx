import type { KeyboardEvent, MouseEvent } from 'react';
import { Pressable, View, type GestureResponderEvent } from 'react-native';

import type { TouchableProps } from './Touchable.types';

/**
 * React Native's own one has no `hitSlop` in the browser, and only buttons answer to the space bar there. A keyboard
 * presses long by asking for the context menu.
 */
export function Touchable({ reach = 0, children, ...pressable }: TouchableProps) {
  const { role, onPress, onLongPress } = pressable;
  const spaceBar = {
    onKeyDown(event: KeyboardEvent & GestureResponderEvent) {
      if (event.key !== ' ' || event.target !== event.currentTarget) return;
      event.preventDefault();
      onPress?.(event);
    },
  };
  const menuKey = {
    onContextMenu(event: MouseEvent & GestureResponderEvent) {
      // The second button of a mouse keeps its meaning, and a finger's long press has been heard already.
      if (event.button !== 0 || event.defaultPrevented) return;
      event.preventDefault();
      onLongPress?.(event);
    },
  };
  return (
    <Pressable {...pressable} {...(role !== 'button' && spaceBar)} {...(onLongPress && menuKey)}>
      {(state) => (
        <>
          {reach > 0 && <View style={{ position: 'absolute', inset: -reach }} />}
          {typeof children === 'function' ? children(state) : children}
        </>
      )}
    </Pressable>
  );
}

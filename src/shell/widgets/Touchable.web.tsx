import type { KeyboardEvent } from 'react';
import { Pressable, View, type GestureResponderEvent } from 'react-native';

import type { TouchableProps } from './Touchable.types';

/**
 * React Native's own one has no `hitSlop` in the browser, and only buttons answer to the space bar there. Where a finger
 * presses long, a mouse and a keyboard ask for the context menu.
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
  const contextMenu = {
    onContextMenu(event: GestureResponderEvent) {
      // A finger's long press has been heard already.
      if (event.defaultPrevented) return;
      event.preventDefault();
      onLongPress?.(event);
    },
  };
  return (
    <Pressable {...pressable} {...(role !== 'button' && spaceBar)} {...(onLongPress && contextMenu)}>
      {(state) => (
        <>
          {reach > 0 && <View style={{ position: 'absolute', inset: -reach }} />}
          {typeof children === 'function' ? children(state) : children}
        </>
      )}
    </Pressable>
  );
}

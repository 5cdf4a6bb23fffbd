import type { KeyboardEvent, MouseEvent } from 'react';
import { Pressable, View, type GestureResponderEvent } from 'react-native';

import { color } from '../theme';
import { addPageStyle } from './look/addPageStyle';
import type { TouchableProps } from './Touchable.types';
import { useTapGuard } from './press/useTapGuard';

// The browser shows it within a frame, also while scripts are busy; of two that lie in each other, the inner one answers.
addPageStyle(`
[data-lights]:active:not([aria-disabled=true],:has([data-lights]:active))::after{
content:"";position:absolute;inset:0;border-radius:inherit;background:${color.pressed};pointer-events:none}
[data-lights]:is(button,[role=button],[role=tab],[role=radio],[role=checkbox]){user-select:none}
`);
const lights = { dataSet: { lights: '' } };

// React Native leaves the Enter key on a link to the browser, which only follows those with an address.
const pressLink = (event: globalThis.KeyboardEvent) => {
  const link = event.target as HTMLElement;
  if (event.key === 'Enter' && !event.repeat && link.matches('[role=link]:not(a)')) link.click();
};
document.addEventListener('keydown', pressLink, { capture: true });

// The browser takes the focus from a button that is switched off while it works. It gets it back afterwards.
const keepPlace = ({ target }: FocusEvent) => {
  const button = target as HTMLButtonElement;
  if (!button.disabled) return;
  const change = new MutationObserver(() => {
    change.disconnect();
    if (document.activeElement === document.body) button.focus({ preventScroll: true });
  });
  change.observe(button, { attributeFilter: ['disabled'] });
};
document.addEventListener('blur', keepPlace, { capture: true });

/**
 * React Native's own one has no `hitSlop` in the browser, and only buttons answer to the space bar there. A keyboard
 * presses long by asking for the context menu.
 */
export function Touchable({ reach = 0, isQuiet, children, ...pressable }: TouchableProps) {
  const { role, style, onLongPress } = pressable;
  const onPress = useTapGuard(pressable.onPress);
  const drawsItself = typeof children === 'function' || typeof style === 'function';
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
    <Pressable
      {...pressable}
      onPress={onPress}
      {...(role !== 'button' && spaceBar)}
      {...(onLongPress && menuKey)}
      {...(!isQuiet && !drawsItself && (onPress || onLongPress) && lights)}
    >
      {(state) => (
        <>
          {reach > 0 && <View style={{ position: 'absolute', inset: -reach }} />}
          {typeof children === 'function' ? children(state) : children}
        </>
      )}
    </Pressable>
  );
}

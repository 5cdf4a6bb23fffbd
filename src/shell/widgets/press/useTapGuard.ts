import { useLayoutEffect, useState } from 'react';
import type { GestureResponderEvent } from 'react-native';

import { DOUBLE_TAP_MS } from '../../useIsSettling';
import type { UseTapGuard } from './useTapGuard.types';

/** Two taps of one finger lie closer together. */
const REACH = 32;

let last = { by: {}, x: 0, y: 0 };
let goneAt = 0;

const isSecondTap = ({ pageX, pageY }: GestureResponderEvent['nativeEvent']) =>
  Date.now() - goneAt < DOUBLE_TAP_MS && Math.hypot(pageX - last.x, pageY - last.y) < REACH;

export const useTapGuard: UseTapGuard = (onPress) => {
  const [self] = useState({});
  useLayoutEffect(
    () => () => {
      if (last.by === self) goneAt = Date.now();
    },
    [self],
  );
  if (!onPress) return undefined;
  return (event) => {
    if (isSecondTap(event.nativeEvent)) return;
    last = { by: self, x: event.nativeEvent.pageX, y: event.nativeEvent.pageY };
    onPress(event);
  };
};

import { useLayoutEffect, useState } from 'react';

import { catchSecondTap, isSecondTap, noteTap } from './catchSecondTap';
import type { UseTapGuard } from './useTapGuard.types';

let lastPressed = {};

export const useTapGuard: UseTapGuard = (onPress) => {
  const [self] = useState({});
  useLayoutEffect(
    () => () => {
      if (lastPressed === self) catchSecondTap();
    },
    [self],
  );
  if (!onPress) return undefined;
  return (event) => {
    if (isSecondTap(event.nativeEvent)) return;
    lastPressed = self;
    noteTap(event.nativeEvent);
    onPress(event);
  };
};

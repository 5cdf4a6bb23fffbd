import { useLayoutEffect, useState } from 'react';

import { coverLastTap } from './catchSecondTap';
import type { UseTapGuard } from './useTapGuard.types';

/** Who taps later than that has seen what stands there. */
const LONGEST_ANSWER_MS = 5_000;

let last = { by: {}, at: 0 };

export const useTapGuard: UseTapGuard = (onPress) => {
  const [self] = useState({});
  useLayoutEffect(
    () => () => {
      if (last.by === self && Date.now() - last.at < LONGEST_ANSWER_MS) coverLastTap();
    },
    [self],
  );
  if (!onPress) return undefined;
  return (event) => {
    last = { by: self, at: Date.now() };
    onPress(event);
  };
};

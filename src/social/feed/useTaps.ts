import { useEffect, useRef } from 'react';

import { useHandler } from '@/shell/useHandler';

/** A second tap within this time makes a double tap. */
const DOUBLE_TAP_MS = 280;

interface TapHandlers {
  /** Called once no second tap can follow. */
  onSingle(): void;
  onDouble(): void;
}

/**
 * Tells one tap from two. Where a row is used again for something else, `target` says what was tapped: a tap on the
 * former one is dropped. `forget` drops one that turned out to be the beginning of something else. Where other things to
 * press lie within, `touch` hears of each finger that comes down: whatever it presses takes the place of a single tap.
 */
export function useTaps({ onSingle, onDouble }: TapHandlers, target?: string) {
  const waiting = useRef<ReturnType<typeof setTimeout>>(undefined);
  const isFollowed = useRef(false);
  const single = useHandler(onSingle);
  const forget = () => {
    clearTimeout(waiting.current);
    waiting.current = undefined;
  };
  useEffect(
    () => () => {
      clearTimeout(waiting.current);
      waiting.current = undefined;
    },
    [target],
  );
  return {
    forget,
    touch() {
      isFollowed.current = true;
    },
    tap() {
      if (waiting.current !== undefined) {
        forget();
        onDouble();
        return;
      }
      isFollowed.current = false;
      waiting.current = setTimeout(() => {
        waiting.current = undefined;
        if (!isFollowed.current) single();
      }, DOUBLE_TAP_MS);
    },
  };
}

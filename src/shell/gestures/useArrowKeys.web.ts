import { useEffect, useEffectEvent } from 'react';

import type { ArrowKeyOptions } from './useArrowKeys';

const directions: Partial<Record<string, 1 | -1>> = { ArrowDown: 1, PageDown: 1, ArrowUp: -1, PageUp: -1 };
/** These have a use of their own for the keys. */
const OTHERS = 'dialog, input, textarea, select, [contenteditable]';

/** For a screen that goes on by one page: the keys work wherever the focus is, where the browser would ask for a click. */
export function useArrowKeys({ isOn, onStep }: ArrowKeyOptions): void {
  const step = useEffectEvent(onStep);
  useEffect(() => {
    if (!isOn) return;
    const onKeyDown = (event: KeyboardEvent) => {
      const direction = directions[event.key];
      const isOthers = event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey;
      if (!direction || isOthers || (event.target as Element).closest(OTHERS)) return;
      event.preventDefault();
      step(direction);
    };
    document.addEventListener('keydown', onKeyDown);
    return () => document.removeEventListener('keydown', onKeyDown);
  }, [isOn]);
}

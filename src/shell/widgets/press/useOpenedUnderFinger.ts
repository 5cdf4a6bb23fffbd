import { useState, useSyncExternalStore } from 'react';

import { useIsSettling } from '../../useIsSettling';

let isDown = false;
const listeners = new Set<() => void>();

/** Heard before anybody else: what hears of the same event may open something. */
function note(event: 'pointerdown' | 'pointerup' | 'pointercancel', isDownAfter: boolean): void {
  const onEvent = () => {
    isDown = isDownAfter;
    for (const listener of [...listeners]) listener();
  };
  window.addEventListener(event, onEvent, { capture: true, passive: true });
}
note('pointerdown', true);
note('pointerup', false);
note('pointercancel', false);

const subscribe = (listener: () => void) => {
  listeners.add(listener);
  return () => void listeners.delete(listener);
};

/**
 * For what a long press opens in the browser. True while the finger that was down then is still down, and for a moment
 * after: letting go would press whatever has appeared under it.
 */
export function useOpenedUnderFinger(): boolean {
  const isTouched = useSyncExternalStore(subscribe, () => isDown);
  const [isHeld, setIsHeld] = useState(isTouched);
  if (isHeld && !isTouched) setIsHeld(false);
  return useIsSettling(isHeld) || isHeld;
}

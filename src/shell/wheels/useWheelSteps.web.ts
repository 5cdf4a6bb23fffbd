/*
 * Turns wheel events into whole rows, and holds the page still unless `onStep` changes nothing.
 */
import { useEffect, useEffectEvent, type RefObject } from 'react';
import type { View } from 'react-native';

import type { WheelStepOptions } from './useWheelSteps';

/** One notch of the mouse's wheel is one row, where the browser would scroll on by three. */
export function useWheelSteps(view: RefObject<View | null>, { rowHeight, onStep }: WheelStepOptions): void {
  const step = useEffectEvent(onStep);
  useEffect(() => {
    const element = view.current as unknown as HTMLElement;
    let turned = 0;
    const onWheel = (event: WheelEvent) => {
      // Zooming and sideways scrolling stay with the browser.
      if (event.ctrlKey || Math.abs(event.deltaX) > Math.abs(event.deltaY)) return;
      // One event adds at most one row. With rows of 38, four events of 10 give one row and carry
      // 2 over.
      turned += Math.sign(event.deltaY) * Math.min(Math.abs(event.deltaY) * (event.deltaMode || 1), rowHeight);
      const rows = Math.trunc(turned / rowHeight);
      turned -= rows * rowHeight;
      if (rows === 0 || step(rows)) event.preventDefault();
    };
    // A passive listener couldn't prevent the scroll.
    element.addEventListener('wheel', onWheel, { passive: false });
    return () => element.removeEventListener('wheel', onWheel);
  }, [view, rowHeight]);
}

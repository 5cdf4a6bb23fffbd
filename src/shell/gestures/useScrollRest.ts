import { useEffect, useEffectEvent, type RefObject } from 'react';
import type { NativeScrollEvent, ScrollView } from 'react-native';

import { scrollWithMouse, type MouseOptions } from './scrollWithMouse';
import { tellScrollEnd } from './tellScrollEnd';

export type Rest = Pick<NativeScrollEvent, 'contentOffset' | 'contentSize' | 'layoutMeasurement'>;

interface ScrollRestOptions extends Pick<MouseOptions, 'horizontal' | 'oneAtATime' | 'restingOffset'> {
  /** By hand, that is; it still goes where it is told to go. */
  scrollEnabled: boolean;
  onRest(rest: Rest): void;
}

/** Tells where a scroller has come to rest, whatever moved it: a finger, a key, the mouse or its wheel. */
export function useScrollRest(
  view: RefObject<ScrollView | null>,
  { horizontal, oneAtATime, scrollEnabled, restingOffset, onRest }: ScrollRestOptions,
): void {
  const aim = useEffectEvent(restingOffset);
  const rested = useEffectEvent(onRest);
  useEffect(() => {
    const scroller = view.current!.getScrollableNode() as HTMLElement;
    let x: number | undefined;
    let y: number | undefined;
    // To ask at once would have the browser lay out the page anew for each card that joins a long list.
    const laidOut = new ResizeObserver(() => {
      laidOut.disconnect();
      x ??= scroller.scrollLeft;
      y ??= scroller.scrollTop;
    });
    laidOut.observe(scroller);
    /** Whatever stops it on its way may send it back to where it was, and who sent it has to hear of that as well. */
    let hasLeft = false;
    const isInPlace = () => scroller.scrollLeft === x && scroller.scrollTop === y;
    const onScroll = () => {
      hasLeft ||= !isInPlace();
    };
    const report = () => {
      if (!hasLeft && isInPlace()) return;
      hasLeft = false;
      ({ scrollLeft: x, scrollTop: y } = scroller);
      rested({
        contentOffset: { x, y },
        contentSize: { width: scroller.scrollWidth, height: scroller.scrollHeight },
        layoutMeasurement: { width: scroller.clientWidth, height: scroller.clientHeight },
      });
    };
    const mouse = scrollEnabled
      ? scrollWithMouse(scroller, {
          horizontal,
          oneAtATime,
          restingOffset: (from, to) => aim(from, to),
          onRest: report,
        })
      : undefined;
    const onScrollEnd = (event: Event) => {
      if (event.target === scroller && !mouse?.isMoving()) report();
    };
    scroller.addEventListener('scroll', onScroll, { passive: true });
    scroller.addEventListener('scrollend', onScrollEnd);
    const stopTelling = tellScrollEnd(scroller);
    return () => {
      stopTelling();
      laidOut.disconnect();
      scroller.removeEventListener('scroll', onScroll);
      scroller.removeEventListener('scrollend', onScrollEnd);
      mouse?.stop();
    };
  }, [view, horizontal, oneAtATime, scrollEnabled]);
}

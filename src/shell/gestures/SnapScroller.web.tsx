import { useImperativeHandle, useLayoutEffect, useMemo, useRef, useState } from 'react';
import {
  ScrollView,
  StyleSheet,
  View,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ViewStyle,
} from 'react-native';

import { nearestIndex, restingOffset, snapOffsets } from './snapOffsets';
import type { SnapScrollerProps } from './SnapScroller.types';
import { useKnownSize } from '../useKnownSize';
import { useScrollRest } from './useScrollRest';

/** The browser snaps to elements, not to distances: an invisible mark lies at each place of rest. */
export function SnapScroller({
  ref,
  horizontal: isHorizontal,
  pagingEnabled,
  snapToInterval = 0,
  snapToAlignment = 'start',
  disableIntervalMomentum,
  scrollEnabled = true,
  contentOffset,
  knownLength,
  onMomentumScrollEnd,
  onLayout,
  onContentSizeChange,
  style,
  children,
  ...scroller
}: SnapScrollerProps) {
  const horizontal = Boolean(isHorizontal);
  const view = useRef<ScrollView>(null);
  useImperativeHandle(ref, () => view.current!, []);
  const [size, measure] = useKnownSize();
  const [contentLength, setContentLength] = useState(0);
  const { visible, content } = knownLength ?? {
    visible: horizontal ? size.width : size.height,
    content: contentLength,
  };
  // Each measured view costs its list time whenever it gets another size.
  const isMeasured = !knownLength && (pagingEnabled || snapToInterval > 0);
  const interval = pagingEnabled ? visible : snapToInterval;
  const oneAtATime = Boolean(pagingEnabled || disableIntervalMomentum);
  const offsets = useMemo(
    () => snapOffsets({ interval, alignment: snapToAlignment, visible, content }),
    [interval, snapToAlignment, visible, content],
  );

  // When the window changes, the places move, and the scroller stays at the one where it was.
  const place = useRef({ index: 0, interval: 0 });
  useLayoutEffect(() => {
    // As on the phone, it only says where the scroller starts.
    if (contentOffset && !place.current.interval) view.current!.scrollTo({ ...contentOffset, animated: false });
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, []);
  useLayoutEffect(() => {
    const offset = offsets[place.current.index];
    if (place.current.interval === interval || offset === undefined) return;
    const scroller = view.current!.getScrollableNode() as HTMLElement;
    const side = horizontal ? 'scrollLeft' : 'scrollTop';
    if (place.current.interval > 0) {
      scroller[side] = offset;
      // The content may still have to grow as well.
      if (Math.abs(scroller[side] - offset) > 1) return;
    }
    place.current = { index: nearestIndex(offsets, scroller[side]), interval };
  }, [offsets, interval, horizontal]);

  useScrollRest(view, {
    horizontal,
    oneAtATime,
    scrollEnabled,
    restingOffset: (from, aim) => (offsets.length ? restingOffset(offsets, from, aim, oneAtATime) : aim),
    onRest: (rest) => {
      if (offsets.length) {
        if (place.current.interval !== interval) return;
        place.current.index = nearestIndex(offsets, horizontal ? rest.contentOffset.x : rest.contentOffset.y);
      }
      onMomentumScrollEnd?.({ nativeEvent: rest } as NativeSyntheticEvent<NativeScrollEvent>);
    },
  });

  return (
    <ScrollView
      showsHorizontalScrollIndicator={false}
      showsVerticalScrollIndicator={false}
      {...scroller}
      ref={view}
      horizontal={horizontal}
      style={[horizontal ? styles.across : styles.down, !scrollEnabled && styles.still, style]}
      onLayout={
        isMeasured
          ? (event) => {
              measure(event);
              onLayout?.(event);
            }
          : onLayout
      }
      onContentSizeChange={
        isMeasured
          ? (width, height) => {
              setContentLength((known) => (horizontal ? width : height) || known);
              onContentSizeChange?.(width, height);
            }
          : onContentSizeChange
      }
    >
      {children}
      {offsets.map((offset, index) => (
        <View
          key={index}
          style={[styles.mark, oneAtATime && styles.stop, horizontal ? { left: offset } : { top: offset }]}
        />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // A swipe past the last page doesn't turn into the browser's "back".
  across: { transform: 'none', scrollSnapType: 'x mandatory', overscrollBehaviorX: 'contain' } as ViewStyle,
  down: { scrollSnapType: 'y mandatory' } as ViewStyle,
  // Other than React Native's own `scrollEnabled`, this leaves the scrollers around it to the finger.
  still: { overflowX: 'hidden', overflowY: 'hidden' } as ViewStyle,
  mark: { position: 'absolute', width: 1, height: 1, scrollSnapAlign: 'start', pointerEvents: 'none' } as ViewStyle,
  stop: { scrollSnapStop: 'always' } as ViewStyle,
});

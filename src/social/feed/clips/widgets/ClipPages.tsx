import { useDeferredValue, useEffect, useLayoutEffect, useRef, type ReactElement } from 'react';
import { StyleSheet, View, type ScrollView } from 'react-native';

import { RefreshControl } from '@/shell/gestures/RefreshControl';
import { SnapScroller } from '@/shell/gestures/SnapScroller';
import { useArrowKeys } from '@/shell/gestures/useArrowKeys';
import { outOfReach } from '@/shell/widgets/press/outOfReach';
import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import type { MediaFeedItem } from '../records';

/** Whatever covers this part of the screen for so long is being watched. */
const WATCHED = { part: 0.6, afterMs: 100 };

export interface ClipPagesProps {
  clips: readonly MediaFeedItem[];
  /** The clip that is watched. When others join above it, it stays in sight. */
  activeIndex: number;
  /** Of the screen. */
  height: number;
  isShown: boolean;
  /** Where the sign of a refresh comes to rest. */
  top: number;
  onWatch(index: number): void;
  onRefresh(): Promise<void>;
  children(clip: MediaFeedItem, index: number): ReactElement;
}

/**
 * Clips below each other, each as high as the screen; a swipe moves by one. There is only ever one to see, so the one
 * before and the one after it are all that is drawn besides.
 */
export function ClipPages({ clips, activeIndex, height, isShown, top, onWatch, onRefresh, children }: ClipPagesProps) {
  const scroller = useRef<ScrollView>(null);
  /** What the scroller's place belongs to. */
  const stands = useRef({ index: activeIndex, height });
  useLayoutEffect(() => {
    // A hidden scroller can't move.
    if (!isShown) return;
    const { current: before } = stands;
    if (before.index === activeIndex && before.height === height) return;
    stands.current = { index: activeIndex, height };
    scroller.current!.scrollTo({ y: activeIndex * height, animated: false });
  }, [activeIndex, height, isShown]);

  const watch = (index: number) => {
    if (index === stands.current.index || !clips[index]) return;
    stands.current = { index, height };
    onWatch(index);
  };

  const candidate = useRef<{ index: number; timer: ReturnType<typeof setTimeout> }>(undefined);
  const forget = () => {
    clearTimeout(candidate.current?.timer);
    candidate.current = undefined;
  };
  useEffect(() => () => clearTimeout(candidate.current?.timer), []);
  const look = (place: number) => {
    const index = Math.round(place);
    const isMostlySeen = 1 - Math.abs(place - index) >= WATCHED.part;
    if (isMostlySeen && candidate.current?.index === index) return;
    forget();
    if (isMostlySeen) candidate.current = { index, timer: setTimeout(() => watch(index), WATCHED.afterMs) };
  };

  /** Where the keys have sent it, while it is on its way. */
  const aim = useRef<number>(undefined);
  useArrowKeys({
    isOn: isShown,
    onStep(direction) {
      const index = Math.max(0, Math.min(clips.length - 1, (aim.current ?? activeIndex) + direction));
      aim.current = index;
      scroller.current?.scrollTo({ y: index * height, animated: !prefersReducedMotion() });
    },
  });

  // The first clip is there sooner when its neighbours come after it.
  const reach = useDeferredValue(1, 0);
  const first = Math.max(0, activeIndex - reach);
  return (
    <SnapScroller
      ref={scroller}
      snapToInterval={height}
      disableIntervalMomentum
      scrollEventThrottle={16}
      knownLength={{ visible: height, content: clips.length * height }}
      refreshControl={<RefreshControl onRefresh={onRefresh} tintColor="text" progressViewOffset={top} />}
      onScroll={({ nativeEvent }) => look(nativeEvent.contentOffset.y / height)}
      onMomentumScrollEnd={({ nativeEvent }) => {
        forget();
        aim.current = undefined;
        watch(Math.round(nativeEvent.contentOffset.y / height));
      }}
      style={styles.scroller}
    >
      <View style={{ height: clips.length * height }}>
        {clips.slice(first, activeIndex + reach + 1).map((clip, offset) => {
          const index = first + offset;
          return (
            <View
              key={clip.key}
              style={[styles.page, { top: index * height, height }]}
              {...outOfReach(index !== activeIndex)}
            >
              {children(clip, index)}
            </View>
          );
        })}
      </View>
    </SnapScroller>
  );
}

const styles = StyleSheet.create({
  scroller: { flex: 1 },
  page: { position: 'absolute', left: 0, right: 0 },
});

import { Children, useImperativeHandle, useLayoutEffect, useRef, useState, type ReactNode, type Ref } from 'react';
import { View, type ScrollView, type StyleProp, type ViewStyle } from 'react-native';

import { outOfReach } from '../widgets/press/outOfReach';
import { prefersReducedMotion } from '../widgets/look/reducedMotion';
import { SnapScroller } from './SnapScroller';
import { useKnownSize } from '../useKnownSize';

export interface PagerHandle {
  setPage(page: number): void;
  setPageWithoutAnimation(page: number): void;
}

export interface PagerProps {
  ref?: Ref<PagerHandle>;
  /** One page each. */
  children: ReactNode;
  initialPage?: number;
  /** A page has come to rest, by a swipe or by `setPage`. */
  onPageSelected?(event: { nativeEvent: { position: number } }): void;
  /** While pages move: the leftmost one in sight, and which part of it has left, from 0 to 1. */
  onPageScroll?(event: { nativeEvent: { position: number; offset: number } }): void;
  scrollEnabled?: boolean;
  /** How many pages on each side of the one in sight are drawn; what they should remember belongs in a store. */
  offscreenPageLimit?: number;
  /** 0 for pages with nothing to press: the arrow keys turn them. */
  tabIndex?: 0;
  style?: StyleProp<ViewStyle>;
}

/** Pages side by side, one at a time. They are as high as the pager, which takes its height from `style`. */
export function Pager({
  ref,
  children,
  initialPage = 0,
  onPageSelected,
  onPageScroll,
  scrollEnabled,
  offscreenPageLimit = Infinity,
  tabIndex,
  style,
}: PagerProps) {
  const scroller = useRef<ScrollView>(null);
  const selected = useRef(initialPage);
  /** Where `setPage` has sent it last, whether it is still on its way, and whether a finger has been in between. */
  const wanted = useRef(initialPage);
  const isOnItsWay = useRef(false);
  const isTouched = useRef(false);
  const [inSight, setInSight] = useState(initialPage);
  const [{ width }, onLayout] = useKnownSize();

  const select = (page: number) => {
    if (page === selected.current) return;
    selected.current = page;
    onPageSelected?.({ nativeEvent: { position: page } });
  };
  const jumpTo = (page: number) => {
    wanted.current = page;
    isOnItsWay.current = false;
    scroller.current?.scrollTo({ x: page * width, animated: false });
    setInSight(page);
    select(page);
  };
  useImperativeHandle(ref, () => ({
    setPage: (page) => {
      wanted.current = page;
      isOnItsWay.current = true;
      isTouched.current = false;
      if (width === 0 || prefersReducedMotion()) jumpTo(page);
      else scroller.current?.scrollTo({ x: page * width });
    },
    setPageWithoutAnimation: jumpTo,
  }));
  useLayoutEffect(() => {
    scroller.current?.scrollTo({ x: selected.current * width, animated: false });
  }, [width]);

  return (
    <View style={style} onLayout={onLayout} onTouchStart={() => (isTouched.current = true)}>
      {width > 0 && (
        <SnapScroller
          ref={scroller}
          horizontal
          pagingEnabled
          tabIndex={tabIndex}
          scrollEnabled={scrollEnabled}
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => {
            const place = Math.max(0, nativeEvent.contentOffset.x / width);
            const position = Math.floor(place);
            setInSight(Math.round(place));
            onPageScroll?.({ nativeEvent: { position, offset: place - position } });
          }}
          onMomentumScrollEnd={({ nativeEvent }) => {
            const page = Math.round(nativeEvent.contentOffset.x / width);
            const isStopped = isOnItsWay.current && page !== wanted.current;
            isOnItsWay.current = false;
            // A browser also scrolls by itself, to what it has found or is to focus.
            const isAstray = scrollEnabled === false ? page !== wanted.current : isStopped && !isTouched.current;
            if (isAstray) return jumpTo(wanted.current);
            // Whoever called `setPage` may show the other page as chosen already.
            if (isStopped) selected.current = wanted.current;
            select(page);
          }}
        >
          {Children.map(children, (page, index) => (
            <View style={{ width }} {...outOfReach(index !== inSight)}>
              {Math.abs(index - inSight) <= offscreenPageLimit && page}
            </View>
          ))}
        </SnapScroller>
      )}
    </View>
  );
}

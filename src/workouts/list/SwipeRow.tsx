import { useState } from 'react';
import { useWindowDimensions } from 'react-native';

import { SnapScroller } from '@/shell/gestures/SnapScroller';
import { maxAppWidth, space } from '@/shell/theme';

import { ActionButton } from './ActionButton';
import { ACTION_WIDTH, type SwipeAction, type SwipeRowProps } from './SwipeRow.types';
import { useRowScroller } from './useRowScroller';

/**
 * The upper part of a card, which follows the finger and then shows what lies beside it. It is a scroller, so the phone
 * does the moving itself.
 */
export function SwipeRow(props: SwipeRowProps) {
  // A row without an action on its left rests at another offset, which only a new scroller begins with.
  return <Row key={props.left ? 'two' : 'one'} {...props} />;
}

function Row({ itemId, left, right, onSwipe, children }: SwipeRowProps) {
  const width = Math.min(useWindowDimensions().width, maxAppWidth) - 2 * space.l;
  const closed = left ? ACTION_WIDTH : 0;
  const content = closed + width + ACTION_WIDTH;
  const { scroller, offsetRef } = useRowScroller(itemId, closed);
  // Most rows are only scrolled by. What lies beside one is drawn when a finger comes down on it.
  const [isTouched, setIsTouched] = useState(false);
  const touch = () => setIsTouched(true);

  const run = ({ onPress }: SwipeAction) => {
    scroller.current?.scrollTo({ x: closed, animated: false });
    onPress();
  };
  return (
    <SnapScroller
      ref={scroller}
      horizontal
      snapToInterval={isTouched ? ACTION_WIDTH : 0}
      disableIntervalMomentum
      knownLength={{ visible: width, content }}
      contentOffset={{ x: closed, y: 0 }}
      contentContainerStyle={{ width: content, paddingLeft: closed, paddingRight: ACTION_WIDTH }}
      scrollEventThrottle={50}
      onTouchStart={touch}
      onPointerEnter={touch}
      onScroll={({ nativeEvent }) => {
        const { x } = nativeEvent.contentOffset;
        if (offsetRef.current === closed && x !== closed) {
          touch();
          onSwipe?.();
        }
        offsetRef.current = x;
      }}
    >
      {children}
      {isTouched && left && <ActionButton {...left} style={{ left: 0 }} onPress={() => run(left)} />}
      {isTouched && <ActionButton {...right} style={{ right: 0 }} onPress={() => run(right)} />}
    </SnapScroller>
  );
}

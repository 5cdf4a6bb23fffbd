import { useState, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';

import { SnapScroller } from '@/shell/scroll/SnapScroller';
import { color, maxAppWidth, radius, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';
import { Touchable } from '@/shell/widgets/Touchable';

import { useRowScroller } from './useRowScroller';

export interface SwipeAction {
  label: string;
  kind: 'good' | 'bad';
  onPress(): void;
}

export interface SwipeRowProps {
  /** Whose row it is: in a list that uses its rows again, the next one's begins closed. */
  itemId: string;
  /** Revealed by a swipe to the right. */
  left?: SwipeAction;
  /** Revealed by a swipe to the left. */
  right: SwipeAction;
  onSwipe?(): void;
  /** One view, which fills the row. */
  children: ReactNode;
}

const ACTION_WIDTH = 100;

/**
 * The upper part of a card, which follows the finger and then shows what lies beside it. It is a scroller, so the phone
 * and the browser do the moving themselves.
 */
export function SwipeRow(props: SwipeRowProps) {
  // With one side less, it rests at another place.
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
      {isTouched && left && <ActionButton {...left} side="left" onPress={() => run(left)} />}
      {isTouched && <ActionButton {...right} side="right" onPress={() => run(right)} />}
    </SnapScroller>
  );
}

/** The card's menu has the same actions, for those who don't swipe. */
const ActionButton = ({ label, kind, side, onPress }: SwipeAction & { side: 'left' | 'right' }) => (
  <Touchable aria-hidden tabIndex={-1} onPress={onPress} style={[styles.action, styles[kind], { [side]: 0 }]}>
    <AppText type="actionSmall" color={kind}>
      {label}
    </AppText>
  </Touchable>
);

const styles = StyleSheet.create({
  action: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    width: ACTION_WIDTH,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.card,
  },
  good: { backgroundColor: color.goodGround },
  bad: { backgroundColor: color.badGround },
});

import { memo, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { SnapScroller } from '@/shell/scroll/SnapScroller';
import { color, maxAppWidth, radius, space } from '@/shell/theme';
import { useHandler } from '@/shell/useHandler';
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
  const { scroller, offsetRef } = useRowScroller(itemId, closed);

  const run = (action?: SwipeAction) => {
    scroller.current?.scrollTo({ x: closed, animated: false });
    action?.onPress();
  };
  const runLeft = useHandler(() => run(left));
  const runRight = useHandler(() => run(right));
  const content = closed + width + ACTION_WIDTH;
  return (
    <SnapScroller
      ref={scroller}
      horizontal
      snapToInterval={ACTION_WIDTH}
      disableIntervalMomentum
      knownLength={{ visible: width, content }}
      contentOffset={{ x: closed, y: 0 }}
      scrollEventThrottle={50}
      onScroll={({ nativeEvent }) => {
        const { x } = nativeEvent.contentOffset;
        if (offsetRef.current === closed && x !== closed) onSwipe?.();
        offsetRef.current = x;
      }}
    >
      {left && <ActionButton label={left.label} kind={left.kind} onPress={runLeft} />}
      <View style={{ width }}>{children}</View>
      <ActionButton label={right.label} kind={right.kind} onPress={runRight} />
    </SnapScroller>
  );
}

/** The card's menu has the same actions, for those who don't swipe. */
const ActionButton = memo(({ label, kind, onPress }: SwipeAction) => (
  <Touchable aria-hidden tabIndex={-1} onPress={onPress} style={[styles.action, styles[kind]]}>
    <AppText type="actionSmall" color={kind}>
      {label}
    </AppText>
  </Touchable>
));
ActionButton.displayName = 'ActionButton';

const styles = StyleSheet.create({
  action: { width: ACTION_WIDTH, alignItems: 'center', justifyContent: 'center', borderRadius: radius.card },
  good: { backgroundColor: color.goodGround },
  bad: { backgroundColor: color.badGround },
});

import { useRef, useState, type PointerEvent } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';

import { followSideways } from '@/shell/gestures/followSideways';
import { duration } from '@/shell/theme';

import { ActionButton } from './ActionButton';
import { ACTION_WIDTH, type SwipeAction, type SwipeRowProps } from './SwipeRow.types';

/**
 * The upper part of a card, which follows the finger and then shows what lies beside it. It is no scroller here: one in
 * each card is what a browser is slowest at while the list scrolls.
 */
export function SwipeRow({ left, right, onSwipe, children }: SwipeRowProps) {
  const row = useRef<View>(null);
  // Most rows are only scrolled by. What lies beside one is drawn when a finger comes down on it.
  const [isTouched, setIsTouched] = useState(false);
  /** How far to the right of its usual place it rests. */
  const rest = useRef(0);

  const element = () => row.current as unknown as HTMLElement;
  const moveTo = (place: number, isFollowing: boolean) => {
    const { style } = element();
    style.transitionDuration = isFollowing ? '0ms' : `${duration.base}ms`;
    style.translate = place === 0 ? '' : `${place}px`;
  };
  const touch = ({ nativeEvent }: PointerEvent) => {
    if (nativeEvent.button !== 0) return;
    setIsTouched(true);
    const start = rest.current;
    const farthest = left && start >= 0 ? ACTION_WIDTH : 0;
    const nearest = start <= 0 ? -ACTION_WIDTH : 0;
    const within = (distance: number) => Math.max(nearest, Math.min(farthest, start + distance));
    let hasMoved = false;
    followSideways(element(), nativeEvent, {
      onMove(distance) {
        if (!hasMoved && start === 0) onSwipe?.();
        hasMoved = true;
        moveTo(within(distance), true);
      },
      onEnd(distance) {
        rest.current = Math.round(within(distance) / ACTION_WIDTH) * ACTION_WIDTH;
        moveTo(rest.current, false);
      },
    });
  };
  const run = ({ onPress }: SwipeAction) => {
    rest.current = 0;
    moveTo(0, false);
    onPress();
  };
  return (
    <View ref={row} onPointerDown={touch as never} style={styles.row}>
      {children}
      {isTouched && left && <ActionButton {...left} style={styles.left} onPress={() => run(left)} />}
      {isTouched && <ActionButton {...right} style={styles.right} onPress={() => run(right)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { touchAction: 'pan-y', transitionProperty: 'translate' } as ViewStyle,
  left: { left: -ACTION_WIDTH },
  right: { right: -ACTION_WIDTH },
});

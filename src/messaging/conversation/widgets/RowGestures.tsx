/*
 * Makes a message answer to a long press and to a pull sideways, with the gesture handler library.
 * The swipe wraps the full row and the long press just the message in it, so a pull may begin in
 * the empty space beside a short message.
 */
import { useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Swipeable, { type SwipeableMethods } from 'react-native-gesture-handler/ReanimatedSwipeable';

import { space } from '@/shell/theme';
import { useHandler } from '@/shell/useHandler';
import { Icon } from '@/shell/widgets/Icon';

import { FARTHEST_PX, FRICTION, HOLD_MS, REPLY_PX, type RowGesturesProps } from './RowGestures.types';

const ReplyMark = () => (
  <View style={styles.mark}>
    <Icon name="reply" color="accent" />
  </View>
);

/** What a finger does with a message besides tapping it. */
export function RowGestures({ isOwn, onHold, onReply, style, children }: RowGesturesProps) {
  const row = useRef<SwipeableMethods>(null);
  const held = useHandler(onHold);
  // Keeps one gesture object while `held` stays the same, rather than handing the detector a new
  // one on each draw. `runOnJS` is needed because the callback is ordinary JavaScript, not a
  // worklet.
  const hold = useMemo(
    () =>
      Gesture.LongPress()
        .minDuration(HOLD_MS)
        .runOnJS(true)
        .onStart(() => held()),
    [held],
  );
  return (
    <Swipeable
      ref={row}
      friction={FRICTION}
      overshootLeft={false}
      overshootRight={false}
      leftThreshold={REPLY_PX}
      rightThreshold={REPLY_PX}
      renderLeftActions={isOwn ? undefined : ReplyMark}
      renderRightActions={isOwn ? ReplyMark : undefined}
      onSwipeableWillOpen={() => {
        // Slides the row back at once, so it never stays open. With a friction of 2, the threshold
        // of 40 px takes 80 px of finger travel.
        row.current?.close();
        onReply();
      }}
    >
      <View style={style}>
        <GestureDetector gesture={hold}>
          <View style={styles.message}>{children}</View>
        </GestureDetector>
      </View>
    </Swipeable>
  );
}

const styles = StyleSheet.create({
  // Only what can be seen of the message can be held; beside it, a finger rests while it scrolls.
  message: { flexDirection: 'row', alignItems: 'flex-end', flexShrink: 1, gap: space.s },
  mark: { width: FARTHEST_PX, alignItems: 'center', justifyContent: 'center' },
});

import { useState, type MouseEvent } from 'react';
import { StyleSheet, View, type GestureResponderEvent, type ViewStyle } from 'react-native';

import { Icon } from '@/shell/widgets/Icon';

import { followFinger, type Pull } from './followFinger';
import { FARTHEST_PX, type RowGesturesProps } from './RowGestures.types';

/** Browsers repeat a tap as a press of the mouse; not all say so. */
type TouchableMouseEvent = globalThis.MouseEvent & { sourceCapabilities?: { firesTouchEvents: boolean } | null };

/** What a finger does with a message besides tapping it. React hears for all rows together. */
export function RowGestures({ isOwn, onHold, onReply, style, children }: RowGesturesProps) {
  const [pull, setPull] = useState<Pull>('none');
  const handlers = {
    onTouchStart: ({ nativeEvent, target, currentTarget }: GestureResponderEvent) =>
      followFinger(nativeEvent as unknown as TouchEvent, currentTarget as unknown as HTMLElement, {
        direction: isOwn ? -1 : 1,
        // Beside the message there is nothing to hold.
        onHold: target === currentTarget ? undefined : onHold,
        onPull: setPull,
        onReply,
      }),
    onMouseDown(event: MouseEvent<HTMLElement, TouchableMouseEvent>) {
      // Who writes and taps a message keeps the keyboard. A mouse marks text.
      if (event.nativeEvent.sourceCapabilities?.firesTouchEvents) event.preventDefault();
    },
    onContextMenu(event: MouseEvent) {
      // The browser's own menu copies what is marked.
      if (event.target === event.currentTarget || document.getSelection()?.toString()) return;
      event.preventDefault();
      onHold();
    },
  };
  return (
    <View {...handlers} style={[style, styles.row]}>
      {children}
      {pull !== 'none' && (
        <View style={[styles.mark, isOwn ? styles.right : styles.left]}>
          <Icon name="reply" color={pull === 'enough' ? 'accent' : 'muted'} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  // Fingers that go sideways are the row's, the others scroll.
  row: { touchAction: 'pan-y' } as ViewStyle,
  mark: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    width: FARTHEST_PX,
    alignItems: 'center',
    justifyContent: 'center',
  },
  left: { left: -FARTHEST_PX },
  right: { right: -FARTHEST_PX },
});

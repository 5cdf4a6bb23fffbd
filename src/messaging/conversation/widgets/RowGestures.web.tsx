import { useState, type MouseEvent } from 'react';
import { StyleSheet, View, type GestureResponderEvent, type ViewStyle } from 'react-native';

import { Icon } from '@/shell/widgets/Icon';

import { followFinger, type Pull } from './followFinger';
import { FARTHEST_PX, type RowGesturesProps } from './RowGestures.types';

/** What a finger does with a message besides tapping it. React hears for all rows together. */
export function RowGestures({ isOwn, onHold, onReply, style, children }: RowGesturesProps) {
  const [pull, setPull] = useState<Pull>('none');
  const handlers = {
    onTouchStart: ({ nativeEvent, currentTarget }: GestureResponderEvent) =>
      followFinger(nativeEvent as unknown as TouchEvent, currentTarget as unknown as HTMLElement, {
        direction: isOwn ? -1 : 1,
        onHold,
        onPull: setPull,
        onReply,
      }),
    onContextMenu(event: MouseEvent) {
      // The browser's own menu copies what is marked.
      if (document.getSelection()?.toString()) return;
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

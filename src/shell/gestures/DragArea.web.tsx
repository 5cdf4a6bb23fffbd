import { useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import type { DragAreaProps } from './DragArea.types';
import { watchDrags } from './watchDrags';

/** What is in it can be dragged up and down: by a finger that has rested on it, and by a mouse. */
export function DragArea({ style, children, ...handlers }: DragAreaProps) {
  const area = useRef<View>(null);
  const onGrab = useEffectEvent(handlers.onGrab);
  const onDrag = useEffectEvent(handlers.onDrag);
  const onDrop = useEffectEvent(handlers.onDrop);
  useEffect(
    () =>
      watchDrags(area.current as unknown as HTMLElement, {
        onGrab: (y) => onGrab(y),
        onDrag: (distance) => onDrag(distance),
        onDrop: (distance) => onDrop(distance),
      }),
    [],
  );
  return (
    <View ref={area} style={[style, styles.unmarked]}>
      {children}
    </View>
  );
}

/** A finger that rests on a text would mark it. */
const styles = StyleSheet.create({ unmarked: { userSelect: 'none' } });

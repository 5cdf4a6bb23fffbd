import { View } from 'react-native';
import { Directions, Gesture, GestureDetector } from 'react-native-gesture-handler';

import type { FlingAreaProps } from './FlingArea.types';

/** A quick sweep to the side, anywhere on it. */
export function FlingArea({ onFling, enabled = true, style, children }: FlingAreaProps) {
  const fling = (direction: Directions, step: 1 | -1) =>
    Gesture.Fling()
      .direction(direction)
      .enabled(enabled)
      .runOnJS(true)
      .onStart(() => onFling(step));
  return (
    <GestureDetector gesture={Gesture.Race(fling(Directions.LEFT, 1), fling(Directions.RIGHT, -1))}>
      <View style={style}>{children}</View>
    </GestureDetector>
  );
}

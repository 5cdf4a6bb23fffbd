import { View } from 'react-native';
import { Gesture, GestureDetector, GestureHandlerRootView } from 'react-native-gesture-handler';

import { HOLD_MS, type DragAreaProps } from './DragArea.types';

/** What is in it can be held and then dragged up and down, also inside of what scrolls. */
export function DragArea({ onGrab, onDrag, onDrop, style, children }: DragAreaProps) {
  const drag = Gesture.Pan()
    .activateAfterLongPress(HOLD_MS)
    .runOnJS(true)
    .onStart(({ y }) => onGrab(y))
    .onUpdate(({ translationY }) => onDrag(translationY))
    .onEnd(({ translationY }, isLetGo) => onDrop(isLetGo ? translationY : null));
  return (
    // A sheet has a window of its own, which the app's root doesn't reach.
    <GestureHandlerRootView style={{ flex: 0 }}>
      <GestureDetector gesture={drag}>
        <View style={style}>{children}</View>
      </GestureDetector>
    </GestureHandlerRootView>
  );
}

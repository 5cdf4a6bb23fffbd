import { StyleSheet } from 'react-native';
import { Gesture, GestureDetector, GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { SECOND_TAP_MS, TAP_REACH, TAPPED_SCALE, type ZoomableImageProps } from './ZoomableImage.types';

/** Fills the screen without being cut; two fingers or two taps enlarge it, and one moves it then. */
export function ZoomableImage({ uri, onTap }: ZoomableImageProps) {
  const scale = useSharedValue(1);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  /** Where the last gesture has left it. */
  const rest = useSharedValue({ scale: 1, x: 0, y: 0 });

  const snapBack = () => {
    'worklet';
    scale.set(withTiming(1));
    x.set(withTiming(0));
    y.set(withTiming(0));
    rest.set({ scale: 1, x: 0, y: 0 });
  };

  const pinch = Gesture.Pinch()
    .onUpdate((event) => scale.set(Math.max(1, rest.get().scale * event.scale)))
    .onEnd(() => {
      if (scale.get() <= 1) snapBack();
      else rest.set({ ...rest.get(), scale: scale.get() });
    });
  const pan = Gesture.Pan()
    .onUpdate(({ translationX, translationY }) => {
      if (scale.get() <= 1) return;
      x.set(rest.get().x + translationX);
      y.set(rest.get().y + translationY);
    })
    .onEnd(() => {
      // A pinch that has just ended may be taking it back to the middle.
      if (rest.get().scale > 1) rest.set({ ...rest.get(), x: x.get(), y: y.get() });
    });
  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .maxDelay(SECOND_TAP_MS)
    .maxDistance(TAP_REACH)
    .onEnd((_, isRecognised) => {
      if (!isRecognised) return;
      if (scale.get() > 1) return snapBack();
      scale.set(withTiming(TAPPED_SCALE));
      rest.set({ ...rest.get(), scale: TAPPED_SCALE });
    });
  const tap = Gesture.Tap()
    .maxDistance(TAP_REACH)
    .runOnJS(true)
    .onEnd((_, isRecognised) => {
      if (isRecognised) onTap();
    });

  const moved = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: scale.get() }],
  }));
  return (
    // The viewer has a window of its own, which the app's root doesn't reach.
    <GestureHandlerRootView style={styles.area}>
      <GestureDetector gesture={Gesture.Simultaneous(pinch, pan, Gesture.Exclusive(doubleTap, tap))}>
        <Animated.Image
          source={{ uri }}
          resizeMode="contain"
          accessible
          accessibilityLabel="Photo"
          style={[styles.area, moved]}
        />
      </GestureDetector>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({ area: { flex: 1 } });

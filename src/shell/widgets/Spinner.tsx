import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { arc, TURN_MS, type SpinnerProps } from './look/spinnerArc';

export function Spinner({ size = 20, color = 'accent' }: SpinnerProps) {
  const [turn] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const turning = Animated.loop(
      Animated.timing(turn, { toValue: 1, duration: TURN_MS, easing: Easing.linear, useNativeDriver: true }),
    );
    turning.start();
    return () => turning.stop();
  }, [turn]);
  const rotate = turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] });
  return <Animated.View style={[arc(size, color), { transform: [{ rotate }] }]} />;
}

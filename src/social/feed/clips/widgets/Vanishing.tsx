/*
 * Plays a motion once on mounting: a single animated value runs evenly from 0 to 1, and both
 * opacity and scale are read from it. Unmounting stops it.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import type { VanishingProps } from './Vanishing.types';

/** Moves once when it appears, and can't be seen any more after that. */
export function Vanishing({ motion: { durationMs, frames }, children }: VanishingProps) {
  const [time] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const motion = Animated.timing(time, {
      toValue: 1,
      duration: durationMs,
      easing: Easing.linear,
      useNativeDriver: true,
    });
    motion.start();
    return () => motion.stop();
  }, [time, durationMs]);

  // The frames' `at` values must not fall from one to the next, since `interpolate` needs an
  // ascending input range.
  const along = (name: 'opacity' | 'scale') =>
    time.interpolate({ inputRange: frames.map(({ at }) => at), outputRange: frames.map((frame) => frame[name]) });
  return (
    <Animated.View style={{ opacity: along('opacity'), transform: [{ scale: along('scale') }] }}>
      {children}
    </Animated.View>
  );
}

/*
 * Gives a component one animated value that eases to 1 after mounting and is stopped when the
 * component goes.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import { hasNativeDriver } from './hasNativeDriver';

interface Run {
  delay?: number;
  duration: number;
}

/** Runs from 0 to 1 once the component is there, slower towards the end. */
export function useProgress({ delay = 0, duration }: Run): Animated.Value {
  // With reduced motion the value starts at its end and the timing is never started, so callers
  // show their final look at once.
  const [progress] = useState(() => new Animated.Value(prefersReducedMotion() ? 1 : 0));
  useEffect(() => {
    const running = Animated.timing(progress, {
      toValue: 1,
      delay,
      duration,
      easing: Easing.out(Easing.quad),
      useNativeDriver: hasNativeDriver,
    });
    if (!prefersReducedMotion()) running.start();
    return () => running.stop();
  }, [progress, delay, duration]);
  return progress;
}

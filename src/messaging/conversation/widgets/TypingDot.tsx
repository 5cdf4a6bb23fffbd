/*
 * Draws one dot that rises and brightens, falls back, rests, and repeats until it is unmounted. A
 * single animated value from 0 to 1 drives both height and opacity, so the two can't drift apart.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import { dotMotion, type TypingDotProps } from './TypingDot.types';

const { riseMs, fallMs, restMs, height, restingOpacity } = dotMotion;

export function TypingDot({ delayMs, style }: TypingDotProps) {
  const [place] = useState(() => new Animated.Value(0));

  useEffect(() => {
    // The value then stays at 0: a still dot at its resting opacity.
    if (prefersReducedMotion()) return;
    const moveTo = (toValue: number, duration: number, easing: (at: number) => number) =>
      Animated.timing(place, { toValue, duration, easing, useNativeDriver: true });
    const cycle = Animated.sequence([
      moveTo(1, riseMs, Easing.out(Easing.quad)),
      moveTo(0, fallMs, Easing.in(Easing.quad)),
      Animated.delay(restMs),
    ]);
    // The delay stands outside the loop and is waited for once. Inside, it would lengthen each
    // round, and dots with different delays would fall out of step.
    const moving = Animated.sequence([Animated.delay(delayMs), Animated.loop(cycle)]);
    moving.start();
    return () => moving.stop();
  }, [place, delayMs]);

  const opacity = place.interpolate({ inputRange: [0, 1], outputRange: [restingOpacity, 1] });
  return <Animated.View style={[style, { opacity, transform: [{ translateY: Animated.multiply(place, -height) }] }]} />;
}

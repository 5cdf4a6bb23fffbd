/*
 * Keeps four animated values for the life of the box and moves them whenever the numbers of
 * `place` change. The animation writes to the outer view's style, so the children needn't render
 * for each step.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import { panelBox } from './panelPlace';
import type { SlidingPanelProps } from './SlidingPanel.types';
import { WORKOUT_PLAYER_CONTROLS_TOKENS as tokens } from './tokens';

/** The box around a native view, which moves to its new place without drawing the view again. */
export function SlidingPanel({ place, visible, style, onLayout, children }: SlidingPanelProps) {
  const { height, bottom, opacity, translateY } = place;
  // They start at the first place, so the panel doesn't slide in when it is mounted.
  const [values] = useState(() => ({
    height: new Animated.Value(height),
    bottom: new Animated.Value(bottom),
    opacity: new Animated.Value(opacity),
    translateY: new Animated.Value(translateY),
  }));

  // Depends on the single numbers, so a new `place` object with equal ones starts nothing.
  useEffect(() => {
    // The native driver can't animate layout such as `height` and `bottom`, so all four run from
    // JavaScript. With reduced motion the duration is 0.
    const moveTo = (value: Animated.Value, toValue: number) =>
      Animated.timing(value, {
        toValue,
        duration: prefersReducedMotion() ? 0 : tokens.animation.durationMs,
        easing: Easing.out(Easing.cubic),
        useNativeDriver: false,
      });
    const motion = Animated.parallel([
      moveTo(values.height, height),
      moveTo(values.bottom, bottom),
      moveTo(values.opacity, opacity),
      moveTo(values.translateY, translateY),
    ]);
    motion.start();
    // A place that changes midway stops the old motion, and the next goes on from where the values
    // are.
    return () => motion.stop();
  }, [values, height, bottom, opacity, translateY]);

  // The shift belongs in `transform`; the others are plain style properties.
  const { translateY: shift, ...box } = values;
  return (
    <Animated.View
      onLayout={onLayout}
      aria-hidden={!visible}
      style={[
        panelBox,
        style,
        box,
        { pointerEvents: visible ? 'box-none' : 'none', transform: [{ translateY: shift }] },
      ]}
    >
      {children}
    </Animated.View>
  );
}

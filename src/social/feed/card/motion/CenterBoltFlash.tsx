/*
 * Plays one flash of a bolt when it is mounted: it springs up, holds for a moment, then fades and
 * shrinks. A single animated value drives both opacity and scale, so another flash needs a new
 * mount. With reduced motion the value stays at 0 and the bolt stays invisible.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';

import { Icon } from '@/shell/widgets/Icon';
import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import { hasNativeDriver } from './hasNativeDriver';

/** A large bolt over the card that was tapped twice. */
export function CenterBoltFlash() {
  const [t] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (prefersReducedMotion()) return;
    const flash = Animated.sequence([
      Animated.spring(t, { toValue: 1, damping: 9, stiffness: 260, useNativeDriver: hasNativeDriver }),
      Animated.delay(160),
      Animated.timing(t, {
        toValue: 0,
        duration: 260,
        easing: Easing.in(Easing.quad),
        useNativeDriver: hasNativeDriver,
      }),
    ]);
    flash.start();
    return () => flash.stop();
  }, [t]);
  // The spring overshoots 1. Opacity is clamped there, while the scale may run on and swell
  // briefly past 1.2.
  const opacity = t.interpolate({ inputRange: [0, 1], outputRange: [0, 1], extrapolate: 'clamp' });
  const scale = t.interpolate({ inputRange: [0, 1], outputRange: [0.5, 1.2] });
  return (
    <Animated.View style={[styles.over, { opacity, transform: [{ scale }] }]}>
      <Icon name="lightning-bolt" size={84} color="accent" />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  over: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});

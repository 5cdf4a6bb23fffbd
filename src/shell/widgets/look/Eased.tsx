import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { duration as durations } from '../../theme';
import type { EasedProps, Span } from './Eased.types';
import { prefersReducedMotion } from './reducedMotion';

/** A view that moves between two ends. */
export function Eased({ at, enters, duration = durations.fast, style, children, ...ends }: EasedProps) {
  const [fadesOnly] = useState(prefersReducedMotion);
  const { opacity, translateX, translateY, scale, width } = fadesOnly && enters ? { opacity: [0, 1] as Span } : ends;
  const jumps = fadesOnly && Boolean(translateX ?? translateY ?? scale ?? width);
  const canRunNatively = !width;
  const [place] = useState(() => new Animated.Value(enters ? 0 : at));

  useEffect(() => {
    const motion = Animated.timing(place, {
      toValue: at,
      duration: jumps ? 0 : fadesOnly ? durations.fast : duration,
      easing: enters ? Easing.out(Easing[enters]) : Easing.inOut(Easing.ease),
      useNativeDriver: canRunNatively,
    });
    motion.start();
    return () => motion.stop();
  }, [place, at, duration, enters, fadesOnly, jumps, canRunNatively]);

  const between = ([start, end]: Span) => place.interpolate({ inputRange: [0, 1], outputRange: [start, end] });
  const percent = ([start, end]: Span) =>
    place.interpolate({ inputRange: [0, 1], outputRange: [`${start}%`, `${end}%`] });
  const transform = [
    ...(translateX ? [{ translateX: between(translateX) }] : []),
    ...(translateY ? [{ translateY: between(translateY) }] : []),
    ...(scale ? [{ scale: between(scale) }] : []),
  ];
  return (
    <Animated.View
      style={[style, opacity && { opacity: between(opacity) }, width && { width: percent(width) }, { transform }]}
    >
      {children}
    </Animated.View>
  );
}

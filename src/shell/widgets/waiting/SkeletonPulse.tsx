import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { prefersReducedMotion } from '../look/reducedMotion';
import { pulse, type SkeletonPulseProps } from './SkeletonPulse.types';

/** Lets placeholders breathe until what they stand for is there. */
export function SkeletonPulse({ index = 0, style, children }: SkeletonPulseProps) {
  const [opacity] = useState(() => new Animated.Value(prefersReducedMotion() ? pulse.high : pulse.low));

  useEffect(() => {
    if (prefersReducedMotion()) return;
    const moveTo = (toValue: number) =>
      Animated.timing(opacity, {
        toValue,
        duration: pulse.halfMs,
        easing: Easing.inOut(Easing.ease),
        useNativeDriver: true,
      });
    opacity.setValue(pulse.low);
    const pulsing = Animated.loop(
      Animated.sequence([Animated.delay(index * pulse.waitMs), moveTo(pulse.high), moveTo(pulse.low)]),
    );
    pulsing.start();
    return () => pulsing.stop();
  }, [opacity, index]);

  return <Animated.View style={[style, { opacity }]}>{children}</Animated.View>;
}

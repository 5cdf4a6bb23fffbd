import { useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';

import { prefersReducedMotion } from '../look/reducedMotion';
import { pulse, type SkeletonPulseProps } from './SkeletonPulse.types';

/** Lets placeholders breathe until what they stand for is there. The browser does it, also while scripts are busy. */
export function SkeletonPulse({ index = 0, style, children }: SkeletonPulseProps) {
  const view = useRef<View>(null);

  useLayoutEffect(() => {
    if (prefersReducedMotion()) return;
    const wait = index * pulse.waitMs;
    const duration = wait + 2 * pulse.halfMs;
    const pulsing = (view.current as unknown as HTMLElement).animate?.(
      [
        { opacity: pulse.low },
        { opacity: pulse.low, offset: wait / duration, easing: 'ease-in-out' },
        { opacity: pulse.high, offset: (wait + pulse.halfMs) / duration, easing: 'ease-in-out' },
        { opacity: pulse.low },
      ],
      { duration, iterations: Infinity },
    );
    return () => pulsing?.cancel();
  }, [index]);

  return (
    <View ref={view} style={style}>
      {children}
    </View>
  );
}

import { useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';

import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import type { VanishingProps } from './Vanishing.types';

/** Moves once when it appears, and can't be seen any more after that. The browser does the moving. */
export function Vanishing({ motion: { durationMs, frames }, children }: VanishingProps) {
  const view = useRef<View>(null);
  useLayoutEffect(() => {
    const element = view.current as unknown as HTMLElement;
    element.animate?.(
      frames.map(({ at, opacity, scale }) => ({
        offset: at,
        opacity,
        ...(!prefersReducedMotion() && { transform: `scale(${scale})` }),
      })),
      durationMs,
    );
  }, [durationMs, frames]);
  return (
    <View ref={view} style={{ opacity: 0 }}>
      {children}
    </View>
  );
}

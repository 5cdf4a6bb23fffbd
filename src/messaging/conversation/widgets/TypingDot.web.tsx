/*
 * Draws one dot and has the Web Animations API move its DOM element in an endless loop, begun
 * before the first paint and cancelled on unmount or when the delay changes.
 */
import { useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';

import { prefersReducedMotion } from '@/shell/widgets/look/reducedMotion';

import { dotMotion, type TypingDotProps } from './TypingDot.types';

const { riseMs, fallMs, restMs, height, restingOpacity } = dotMotion;
/**
 * One round is 260 + 260 + 260 = 780 ms: the peak falls at offset 1/3, the landing at 2/3, and the
 * rest fills what remains.
 */
const duration = riseMs + fallMs + restMs;
const low = { opacity: restingOpacity, transform: 'none' };
const high = { opacity: 1, transform: `translateY(${-height}px)` };

/** The browser moves it, also while scripts are busy. */
export function TypingDot({ delayMs, style }: TypingDotProps) {
  const view = useRef<View>(null);

  useLayoutEffect(() => {
    if (prefersReducedMotion()) return;
    const moving = (view.current as unknown as HTMLElement).animate?.(
      [
        { ...low, easing: 'cubic-bezier(0.5, 1, 0.89, 1)' },
        { ...high, offset: riseMs / duration, easing: 'cubic-bezier(0.11, 0, 0.5, 0)' },
        { ...low, offset: (riseMs + fallMs) / duration },
        low,
      ],
      { duration, delay: delayMs, iterations: Infinity },
    );
    return () => moving?.cancel();
  }, [delayMs]);

  // Holds the dot dim during its delay, and for good when motion is reduced.
  return <View ref={view} style={[style, { opacity: restingOpacity }]} />;
}

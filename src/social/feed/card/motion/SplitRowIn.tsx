/*
 * Fades a row in while it moves 8 points to its place; each index waits 40 ms more, so index 3
 * starts after 120 ms.
 */
import type { ReactNode } from 'react';
import { Animated } from 'react-native';

import { useProgress } from './useProgress';

/** Rows slide in from the left, one after another. */
export function SplitRowIn({ index, children }: { index: number; children: ReactNode }) {
  const progress = useProgress({ delay: index * 40, duration: 260 });
  const translateX = progress.interpolate({ inputRange: [0, 1], outputRange: [-8, 0] });
  return <Animated.View style={{ opacity: progress, transform: [{ translateX }] }}>{children}</Animated.View>;
}

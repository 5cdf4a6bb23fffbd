import { useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

export interface KnownSize {
  width: number;
  height: number;
}

/**
 * A view's size, 0 until it is known, and the `onLayout` that finds it out. In the browser a screen that another one
 * covers has no size: here it keeps the one it had, and what depends on it stays as it is.
 */
export function useKnownSize(): [size: KnownSize, onLayout: (event: LayoutChangeEvent) => void] {
  const [size, setSize] = useState<KnownSize>({ width: 0, height: 0 });
  return [
    size,
    ({ nativeEvent }) => {
      const { width, height } = nativeEvent.layout;
      if (width > 0 || height > 0) setSize({ width, height });
    },
  ];
}

import { useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';

import { arc, TURN_MS, type SpinnerProps } from './look/spinnerArc';

/**
 * Turned by the browser, so that it goes on while scripts are busy. Not by a style sheet: a new animation there makes the
 * browser go through every element of the page.
 */
export function Spinner({ size = 20, color = 'accent' }: SpinnerProps) {
  const view = useRef<View>(null);
  useLayoutEffect(() => {
    const element = view.current as unknown as HTMLElement;
    const turning = element.animate?.(
      { transform: ['rotate(-45deg)', 'rotate(315deg)'] },
      { duration: TURN_MS, iterations: Infinity },
    );
    return () => turning?.cancel();
  }, []);
  return <View ref={view} style={arc(size, color)} />;
}

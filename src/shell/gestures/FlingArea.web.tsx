import { useEffect, useEffectEvent, useRef } from 'react';
import { View } from 'react-native';

import { addPageStyle } from '../widgets/look/addPageStyle';
import type { FlingAreaProps } from './FlingArea.types';
import { watchFlings } from './watchFlings';

// A browser would take a fling to the right for its own "back".
addPageStyle('html{overscroll-behavior-x:none}');

/** A mouse has no fling: it marks text, and whatever a fling does has a button as well. */
export function FlingArea({ onFling, enabled = true, style, children }: FlingAreaProps) {
  const area = useRef<View>(null);
  const flung = useEffectEvent(onFling);
  useEffect(
    () => (enabled ? watchFlings(area.current as unknown as HTMLElement, (direction) => flung(direction)) : undefined),
    [enabled],
  );
  return (
    <View ref={area} style={style}>
      {children}
    </View>
  );
}

import { useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { prefersReducedMotion } from '../look/reducedMotion';
import { travel, type TravellingThirdProps } from './TravellingThird.types';

/** Goes along a track for as long as something runs whose end isn't known. The browser moves it, without scripts. */
export function TravellingThird({ style }: TravellingThirdProps) {
  const view = useRef<View>(null);

  useLayoutEffect(() => {
    if (prefersReducedMotion()) return;
    // In per cent of its own width, a third of the track's.
    const at = (place: number) => `translateX(${3 * (place - travel.restsAt)}%)`;
    const travelling = (view.current as unknown as HTMLElement).animate?.(
      { transform: [at(travel.from), at(travel.to)] },
      { duration: travel.durationMs, easing: 'ease-in-out', iterations: Infinity },
    );
    return () => travelling?.cancel();
  }, []);

  return <View ref={view} style={[styles.third, style]} />;
}

const styles = StyleSheet.create({ third: { width: '33%', left: `${travel.restsAt}%` } });

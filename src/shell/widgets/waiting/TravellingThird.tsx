import { useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';

import { prefersReducedMotion } from '../look/reducedMotion';
import { travel, type TravellingThirdProps } from './TravellingThird.types';

/** Goes along a track for as long as something runs whose end isn't known. */
export function TravellingThird({ style }: TravellingThirdProps) {
  const [place] = useState(() => new Animated.Value(prefersReducedMotion() ? travel.restsAt : travel.from));

  useEffect(() => {
    if (prefersReducedMotion()) return;
    const travelling = Animated.loop(
      Animated.timing(place, {
        toValue: travel.to,
        duration: travel.durationMs,
        easing: Easing.inOut(Easing.ease),
        useNativeDriver: false,
      }),
    );
    travelling.start();
    return () => travelling.stop();
  }, [place]);

  const left = place.interpolate({ inputRange: [-100, 100], outputRange: ['-100%', '100%'] });
  return <Animated.View style={[styles.third, style, { left }]} />;
}

const styles = StyleSheet.create({ third: { width: '33%' } });

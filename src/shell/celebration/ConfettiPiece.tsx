/*
 * Moves one piece along its way with a single animated value from 0 to 1, from which position,
 * turn and opacity are all interpolated. The native driver can animate transforms and opacity but
 * not layout, so `left` and `top` stay fixed.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing } from 'react-native';

import { shapeOf, type ConfettiPieceProps } from './ConfettiPiece.types';

/** Falls once, moved by the phone and not by scripts. */
export function ConfettiPiece({ piece, way }: ConfettiPieceProps) {
  const [progress] = useState(() => new Animated.Value(0));

  useEffect(() => {
    const { delay, duration } = piece;
    // Progress is the square of the elapsed part: after half the time, a quarter of the way is
    // done.
    const fall = Animated.timing(progress, {
      toValue: 1,
      delay,
      duration,
      easing: Easing.in(Easing.quad),
      useNativeDriver: true,
    });
    fall.start();
    return () => fall.stop();
  }, [progress, piece]);

  const inputRange = way.map((place) => place.progress);
  const along = (outputRange: number[] | string[]) => progress.interpolate({ inputRange, outputRange });
  // The shifts come before the turn; the other way round, the piece would move along its own
  // tilted axes.
  const transform = [
    { translateX: along(way.map(({ x }) => x)) },
    { translateY: along(way.map(({ y }) => y)) },
    { rotate: along(way.map(({ turn }) => `${turn}deg`)) },
  ];
  return <Animated.View style={[shapeOf(piece), { opacity: along(way.map(({ opacity }) => opacity)), transform }]} />;
}

/*
 * Hands the whole way to the browser's own animation as keyframes, one for each place.
 */
import { useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';

import { shapeOf, type ConfettiPieceProps } from './ConfettiPiece.types';

/** The square of the elapsed part. */
const QUADRATIC = 'cubic-bezier(0.333333, 0, 0.666667, 0.333333)';

/** Falls once, moved by the browser and not by scripts. */
export function ConfettiPiece({ piece, way }: ConfettiPieceProps) {
  const view = useRef<View>(null);

  // A layout effect runs before the browser paints, so the piece isn't seen at its resting place
  // first. `way` has to stay the same array between renders, or the fall starts over.
  useLayoutEffect(() => {
    const { delay, duration } = piece;
    const keyframes = way.map(({ progress, x, y, turn, opacity }) => ({
      offset: progress,
      opacity,
      transform: `translate(${x}px, ${y}px) rotate(${turn}deg)`,
    }));
    // `fill` holds the first place during the delay and the last, transparent one afterwards.
    // Where `animate` doesn't exist, the piece just stays put.
    const fall = (view.current as unknown as HTMLElement).animate?.(keyframes, {
      delay,
      duration,
      easing: QUADRATIC,
      fill: 'both',
    });
    return () => fall?.cancel();
  }, [piece, way]);

  return <View ref={view} style={shapeOf(piece)} />;
}

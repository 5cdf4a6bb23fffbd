import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { prefersReducedMotion } from '../widgets/look/reducedMotion';
import { makeConfetti, wayOf } from './confettiFall';
import { ConfettiPiece } from './ConfettiPiece';

/** Rains once over the whole screen. */
export function Confetti() {
  const { width, height } = useWindowDimensions();
  if (prefersReducedMotion()) return null;
  return (
    <View aria-hidden style={styles.sky}>
      <Rain key={width} width={width} height={height} />
    </View>
  );
}

function Rain({ width, height }: { width: number; height: number }) {
  // What falls keeps its way when a browser shows or hides its own bars.
  const [pieces] = useState(() => makeConfetti(width).map((piece) => ({ piece, way: wayOf(piece, height) })));
  return pieces.map((falling, index) => <ConfettiPiece key={index} {...falling} />);
}

const styles = StyleSheet.create({
  sky: { position: 'absolute', inset: 0, overflow: 'hidden', pointerEvents: 'none' },
});

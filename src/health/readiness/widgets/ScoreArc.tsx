/*
 * Draws a ring as a faint full circle with an arc over it, as long as the score's share, and
 * centres the children within. The arc is drawn twice, first wide and pale as a glow, then at its
 * proper width. The drawing is hidden from screen readers, so the children have to tell the score.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Circle, Svg } from '@/shell/chart/vector';
import { color as colors } from '@/shell/theme';
import { inkValue, type Ink } from '@/shell/widgets/look/ink';

export interface ScoreArcProps {
  /** From 0 to 100. */
  score: number;
  color: Ink;
  /** The side of its square. */
  size: number;
  strokeWidth: number;
  /** Stands in its middle. */
  children: ReactNode;
}

/** So much of the ring also a score of 0 has. */
const STUB = 0.02;
const GLOW = 2.4;

export function ScoreArc({ score, color, size, strokeWidth, children }: ScoreArcProps) {
  const middle = size / 2;
  // Leaves room for the glow: at size 168 and stroke 10 the radius is 71, and the glow's 12 on
  // either side reach 83 of 84.
  const r = (size - 2.6 * strokeWidth) / 2;
  const length = 2 * Math.PI * r;
  const ring = { cx: middle, cy: middle, r, fill: 'none' };
  // The dash is the share to draw, held between 2% and the whole; the gap is a full circumference,
  // so no second dash appears. A score of 50 draws half the ring. The rotation moves the start
  // from the right to the top.
  const arc = {
    ...ring,
    stroke: inkValue(color),
    strokeDasharray: `${length * Math.min(1, Math.max(STUB, score / 100))} ${length}`,
    strokeLinecap: 'round' as const,
    transform: `rotate(-90 ${middle} ${middle})`,
  };
  return (
    <View style={[styles.square, { width: size, height: size }]}>
      <View aria-hidden style={styles.drawing}>
        <Svg width={size} height={size}>
          <Circle {...ring} stroke={colors.line} strokeWidth={strokeWidth} />
          <Circle {...arc} strokeWidth={GLOW * strokeWidth} opacity={0.22} />
          <Circle {...arc} strokeWidth={strokeWidth} />
        </Svg>
      </View>
      {children}
    </View>
  );
}

/**
 * The drawing is taken out of the layout, so that only the children are centred in the square.
 */
const styles = StyleSheet.create({
  square: { flexShrink: 0, alignItems: 'center', justifyContent: 'center' },
  drawing: { position: 'absolute', inset: 0 },
});

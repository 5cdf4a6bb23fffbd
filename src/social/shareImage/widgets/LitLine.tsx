/*
 * Draws one line as three strokes along the same points, so that it seems to glow and stands out
 * from its background.
 */
import { Polyline } from '@/shell/chart/vector';

import type { LineWeight } from '../sticker';

const WIDTHS: Record<LineWeight, { halo: number; glow: number; line: number }> = {
  thin: { halo: 6.5, glow: 5, line: 2.5 },
  standard: { halo: 9, glow: 7, line: 3.5 },
  bold: { halo: 12.5, glow: 10, line: 5.5 },
};

export interface LitLineProps {
  points: string;
  accent: string;
  /** Keeps the line apart from whatever photo lies behind it. */
  halo: string;
  weight: LineWeight;
}

export function LitLine({ points, accent, halo, weight }: LitLineProps) {
  const widths = WIDTHS[weight];
  // Later strokes lie over earlier ones, so the widest must come first. At standard weight, widths
  // of 9, 7 and 3.5 leave 1 of halo and 1.75 of glow showing on each side.
  const strokes = [
    { stroke: halo, strokeWidth: widths.halo },
    { stroke: accent, strokeWidth: widths.glow, strokeOpacity: 0.35 },
    { stroke: accent, strokeWidth: widths.line },
  ];
  return strokes.map((stroke, index) => (
    <Polyline key={index} points={points} fill="none" strokeLinejoin="round" strokeLinecap="round" {...stroke} />
  ));
}

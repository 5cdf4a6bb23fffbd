import { memo } from 'react';

import { Path, Svg } from '@/shell/chart/vector';
import { inkValue, type Ink } from '@/shell/widgets/look/ink';

export interface LevelBarsProps {
  /** From 0 to 100; one bar each. */
  levels: readonly number[];
  /** The height of a bar at level 0, and how much 100 adds to it. */
  lowest: number;
  growth: number;
  /** From one bar to the next. The bar takes a little more than half of it. */
  step: number;
  color?: Ink;
  /** How many bars from the left have the colour; the others are grey. Left out: all. */
  lit?: number;
}

/** A conversation may show hundreds of these, so the bars of a colour are one line. */
export const LevelBars = memo(function LevelBars(props: LevelBarsProps) {
  const { levels, lowest, growth, step, color = 'accent', lit = levels.length } = props;
  const height = lowest + growth;
  const thickness = (step * 4) / 7;
  const bars = levels.map((level, index) => {
    // The round ends of a line lie outside of its length.
    const length = lowest + (Math.max(0, level) / 100) * growth - thickness;
    return `M${round((index + 0.5) * step)} ${round((height - length) / 2)}v${round(length)}`;
  });
  const line = { strokeWidth: round(thickness), strokeLinecap: 'round' } as const;
  return (
    <Svg width={levels.length * step} height={height}>
      {lit < levels.length && <Path d={bars.slice(lit).join('')} stroke={inkValue('faint')} {...line} />}
      <Path d={bars.slice(0, lit).join('')} stroke={inkValue(color)} {...line} />
    </Svg>
  );
});

const round = (value: number) => Math.round(value * 100) / 100;

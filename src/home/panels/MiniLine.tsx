import { View } from 'react-native';

import { Polyline, Svg } from '@/shell/chart/vector';
import { chartColor } from '@/shell/theme';

const WIDTH = 120;
const HEIGHT = 36;
const INSET = 3;

/** Which way some values go, without saying what they are. */
export function MiniLine({ values }: { values: readonly number[] }) {
  if (values.length < 2) return null;
  const min = Math.min(...values);
  const range = Math.max(...values) - min || 1;
  const points = values.map((value, index) => {
    const x = INSET + (index / (values.length - 1)) * (WIDTH - 2 * INSET);
    const y = INSET + (1 - (value - min) / range) * (HEIGHT - 2 * INSET);
    return `${x},${y}`;
  });
  return (
    <View aria-hidden>
      <Svg width={WIDTH} height={HEIGHT}>
        <Polyline points={points.join(' ')} fill="none" stroke={chartColor.line} strokeWidth={2} />
      </Svg>
    </View>
  );
}

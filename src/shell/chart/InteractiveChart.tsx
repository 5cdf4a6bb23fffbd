import { useState } from 'react';
import { StyleSheet, View, type GestureResponderEvent } from 'react-native';

import { space } from '../theme';
import { AppText } from '../widgets/AppText';
import type { Ink } from '../widgets/look/ink';
import { inkValue } from '../widgets/look/ink';
import { ChartDrawing } from './ChartDrawing';
import { changeAt, indexAt, rangeOf, type ChartPoint } from './geometry';

export type { ChartPoint } from './geometry';

export interface InteractiveChartProps {
  /** From left to right. */
  points: readonly ChartPoint[];
  kind: 'bar' | 'line';
  /** The drawing's, without the texts around it. */
  height?: number;
  color?: Ink;
  formatValue(value: number): string;
  /** For a pace or a weight: a fall is good news. */
  lowerIsBetter?: boolean;
  /** A dashed line across the bars. */
  target?: number;
}

/** A short series of values. A tap or a drag across it says more about one of them; at first that is the newest. */
export function InteractiveChart({
  points,
  kind,
  height = 110,
  color = 'accent',
  formatValue,
  lowerIsBetter = false,
  target,
}: InteractiveChartProps) {
  const [width, setWidth] = useState(0);
  const [chosen, setChosen] = useState<number>();
  const last = points.length - 1;
  const selected = Math.min(chosen ?? last, last);
  const point = points[selected];
  if (!point) return null;

  const { min, max } = rangeOf(points);
  const change = changeAt(points, selected, lowerIsBetter);
  const choose = (event: GestureResponderEvent) => {
    const index = indexAt(event.nativeEvent.locationX, width, points.length);
    if (index !== undefined) setChosen(index);
  };

  return (
    <View>
      <AppText type="caption" color="muted">
        {point.name ?? point.label}
      </AppText>
      <View style={styles.callout}>
        <AppText type="figureM" color={color}>
          {formatValue(point.value)}
        </AppText>
        {change && (
          <AppText type="small" color={change.isBetter ? 'good' : 'warn'}>
            {`${change.isRise ? '▲' : '▼'} ${formatValue(change.amount)}`}
          </AppText>
        )}
      </View>
      <View style={{ height }} onLayout={({ nativeEvent }) => setWidth(Math.floor(nativeEvent.layout.width))}>
        {width > 0 && (
          <View
            aria-hidden
            onStartShouldSetResponder={() => true}
            onResponderMove={choose}
            onResponderRelease={choose}
            style={styles.touch}
          >
            <View style={styles.drawing}>
              <ChartDrawing
                points={points}
                kind={kind}
                selected={selected}
                target={target}
                color={inkValue(color)}
                width={width}
                height={height}
              />
            </View>
          </View>
        )}
      </View>
      {last > 0 && (
        <View style={styles.axis}>
          <AppText type="caption" color="muted">
            {points[0]!.label}
          </AppText>
          <AppText type="caption" color="muted">
            {`${formatValue(min)} – ${formatValue(max)}`}
          </AppText>
          <AppText type="caption" color="muted">
            {points[last]!.label}
          </AppText>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  callout: { flexDirection: 'row', alignItems: 'baseline', flexWrap: 'wrap', columnGap: space.s },
  // A finger that moves up or down scrolls the page; across, it is the chart's.
  touch: { flex: 1, cursor: 'pointer', touchAction: 'pan-y' },
  // A touch is then measured from the chart's edge, not from that of a bar.
  drawing: { pointerEvents: 'none' },
  axis: { flexDirection: 'row', justifyContent: 'space-between', gap: space.s },
});

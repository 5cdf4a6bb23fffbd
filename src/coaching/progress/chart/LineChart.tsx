/*
 * Draws the values of one exercise as a line over three grid lines and turns a tap into the index
 * of a log. plotOf gives every position, in the same units as the drawing and the touch, so
 * nearestIndex can compare them directly. The chosen log is not kept here: onSelect reports it,
 * and the mark moves when the parent passes a new selected. Values and dates are texts laid over
 * the Svg at positions from the same plot.
 */
import { useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { decimal, shortDate } from '@/core/format';
import { Circle, Polyline, Svg } from '@/shell/chart/vector';
import { color, maxAppWidth, space } from '@/shell/theme';
import { AppText } from '@/shell/widgets/AppText';

import { BOTTOM, datedIndexes, hasRings, HEIGHT, LABEL_WIDTH, LEFT, nearestIndex, plotOf, RING, TOP } from './geometry';

interface LineChartProps {
  /** Oldest first. */
  logs: readonly { date: string; value: number }[];
  /**
   * An index into logs. One outside the list finds no point, and the dashed line and the filled
   * dot are left out.
   */
  selected: number;
  onSelect(index: number): void;
}

/** A finger that moves further scrolls or sweeps. */
const SLIP = 10;

/** One exercise over time. A tap chooses the nearest log. */
export function LineChart({ logs, selected, onSelect }: LineChartProps) {
  // The width is worked out, not measured, so the parent must leave exactly space.l at either
  // side, or the drawing won't fit its place.
  const width = Math.min(useWindowDimensions().width, maxAppWidth) - 2 * space.l;
  // The points keep the order of the logs, so one index serves both. The grid holds the lowest,
  // middle and highest value: 7 to 8 gives 7, 7.5 and 8, which need a decimal, while 4 to 6 does
  // without.
  const { points, grid } = plotOf(
    logs.map(({ value }) => value),
    width,
  );
  // Whole numbers would name two of the lines alike.
  const hasRoom = grid.at(-1)!.value - grid[0]!.value >= 2;
  // A ref, since nothing drawn depends on where the touch began.
  const touchedAt = useRef(0);
  // Marked twice: by a dashed line beneath the curve and by a dot that comes last in the Svg, so
  // that it covers the ring of the same log.
  const chosen = points[selected];
  return (
    <View
      aria-hidden
      onStartShouldSetResponder={() => true}
      onResponderGrant={({ nativeEvent }) => {
        touchedAt.current = nativeEvent.locationX;
      }}
      onResponderRelease={({ nativeEvent: { locationX } }) => {
        // Only the way sideways is compared: from 100 to 106 chooses a log, from 100 to 112
        // chooses none.
        if (Math.abs(locationX - touchedAt.current) < SLIP) onSelect(nearestIndex(points, locationX));
      }}
      style={styles.chart}
    >
      <View style={styles.drawing}>
        <Svg width={width} height={HEIGHT}>
          {grid.map(({ y }) => (
            <Polyline key={y} points={`${LEFT},${y} ${width - space.l},${y}`} stroke={color.divider} />
          ))}
          {chosen && (
            <Polyline
              points={`${chosen.x},${TOP} ${chosen.x},${BOTTOM}`}
              stroke={color.accent}
              strokeOpacity={0.5}
              strokeDasharray="3 3"
            />
          )}
          <Polyline
            points={points.map(({ x, y }) => `${x},${y}`).join(' ')}
            fill="none"
            stroke={color.accent}
            strokeWidth={2}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
          {hasRings(points) &&
            points.map(({ x, y }) => (
              <Circle
                key={x}
                cx={x}
                cy={y}
                r={RING.radius}
                fill={color.ground}
                stroke={color.accent}
                strokeWidth={RING.width}
              />
            ))}
          {chosen && <Circle cx={chosen.x} cy={chosen.y} r={6} fill={color.accent} />}
        </Svg>
        {grid.map(({ value, y }) => (
          <AppText key={y} type="caption" color="muted" align="right" style={[styles.value, { top: y - 8 }]}>
            {decimal(value, hasRoom ? 0 : 1)}
          </AppText>
        ))}
        {datedIndexes(points).map((index) => (
          <AppText
            key={index}
            type="caption"
            color="muted"
            align="center"
            numberOfLines={1}
            style={[styles.date, { left: points[index]!.x - LABEL_WIDTH / 2 }]}
          >
            {shortDate(logs[index]!.date)}
          </AppText>
        ))}
      </View>
    </View>
  );
}

/**
 * The dates hang below the plot but within HEIGHT; the values end space.s before the grid lines
 * begin.
 */
const styles = StyleSheet.create({
  chart: { height: HEIGHT, cursor: 'pointer' },
  // A touch is then measured from the chart's edge.
  drawing: { pointerEvents: 'none' },
  value: { position: 'absolute', left: 0, width: LEFT - space.s },
  date: { position: 'absolute', top: BOTTOM + 12, width: LABEL_WIDTH, fontSize: 11 },
});

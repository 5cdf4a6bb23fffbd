/*
 * Turns a series into shapes of an SVG, as bars or as a line. It keeps no state and takes no
 * touches: the places come from the geometry functions, and the chosen index comes in as a prop.
 * Later shapes are painted over earlier ones, which is why the marks for the chosen point come
 * after the rest.
 */
import { chartColor, color as colors } from '../theme';
import { barsOf, chosenBar, lineOf, targetY, type ChartPoint, type ChartSize } from './geometry';
import { Circle, Polyline, Rect, Svg } from './vector';

export interface ChartDrawingProps extends ChartSize {
  points: readonly ChartPoint[];
  /**
   * 'bar' gives bars; any other text gives a line.
   */
  kind: string;
  selected: number;
  color: string;
  /** What bars are compared with. */
  target?: number;
}

export function ChartDrawing({ kind, width, height, ...drawing }: ChartDrawingProps) {
  const Kind = kind === 'bar' ? Bars : Line;
  return (
    <Svg width={width} height={height}>
      <Kind {...drawing} width={width} height={height} />
    </Svg>
  );
}

type KindProps = Omit<ChartDrawingProps, 'kind'>;

function Bars({ points, selected, color, target, ...size }: KindProps) {
  const bars = barsOf(points, size, target);
  // The chosen bar is drawn a second time over its resting one. An index outside the series marks
  // none.
  const chosen = bars[selected];
  // Without a target there is no height to work out, and no dashed line.
  const y = target && targetY(points, size.height, target);
  return (
    <>
      {bars.map((bar, index) => (
        <Rect key={index} {...bar} rx={3} fill={chartColor.restingBar} />
      ))}
      {chosen && <Rect {...chosenBar(chosen)} rx={3} fill={color} />}
      {y && <Polyline points={`0,${y} ${size.width},${y}`} stroke={colors.muted} strokeDasharray="4 4" />}
    </>
  );
}

function Line({ points, selected, color, ...size }: KindProps) {
  const line = lineOf(points, size);
  const dot = line[selected];
  // Without a chosen point the line isn't drawn either, which also covers an empty series.
  if (!dot) return null;
  return (
    <>
      <Polyline
        points={line.map(({ x, y }) => `${x},${y}`).join(' ')}
        fill="none"
        stroke={color}
        strokeWidth={2.5}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Circle cx={dot.x} cy={dot.y} r={5} fill={color} stroke={colors.ground} strokeWidth={2} />
    </>
  );
}

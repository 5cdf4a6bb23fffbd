import { chartColor, color as colors } from '../theme';
import { barsOf, lineOf, type ChartPoint, type ChartSize } from './geometry';
import { Circle, Polyline, Rect, Svg } from './vector';

export interface ChartDrawingProps extends ChartSize {
  points: readonly ChartPoint[];
  kind: string;
  selected: number;
  color: string;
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

function Bars({ points, selected, color, ...size }: KindProps) {
  return barsOf(points, size).map((bar, index) => (
    <Rect key={index} {...bar} rx={3} fill={index === selected ? color : chartColor.restingBar} />
  ));
}

function Line({ points, selected, color, ...size }: KindProps) {
  const line = lineOf(points, size);
  const dot = line[selected];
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

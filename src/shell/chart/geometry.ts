export interface ChartPoint {
  /** Such as a short date. */
  label: string;
  /** Stands above the value in place of the label, which is too short there. */
  name?: string;
  value: number;
}

export interface ChartSize {
  width: number;
  height: number;
}

const SIDE = 6;
const BAR_GAP = 5;
/** A few bars share the room between them, or they would be slabs. */
const WIDEST_BAR = 40;

const valuesOf = (points: readonly ChartPoint[]) => points.map(({ value }) => value);

export function rangeOf(points: readonly ChartPoint[]): { min: number; max: number } {
  const values = valuesOf(points);
  return { min: Math.min(...values), max: Math.max(...values) };
}

export interface Bar extends ChartSize {
  x: number;
  y: number;
}

/** How high a bar of this value is. Bars grow from zero, or from the lowest value where one lies below it. */
function barScale(points: readonly ChartPoint[], height: number, target = -Infinity): (value: number) => number {
  const { min, max } = rangeOf(points);
  const base = Math.min(min, 0);
  return (value) => ((value - base) / (Math.max(max, target) - base || 1)) * (height - 22);
}

/** From the first point at 0 to the last at 1; a single one stands in the middle. */
const placeOf = (index: number, count: number) => (count < 2 ? 0.5 : index / (count - 1));

/** None is too low to be seen. Many of them stand closer together. */
export function barsOf(points: readonly ChartPoint[], { width, height }: ChartSize, target?: number): Bar[] {
  const heightOf = barScale(points, height, target);
  const gap = Math.min(BAR_GAP, (0.3 * (width - 2 * SIDE)) / points.length);
  const barWidth = Math.min(WIDEST_BAR, (width - 2 * SIDE - gap * (points.length - 1)) / points.length);
  const room = width - 2 * SIDE - barWidth;
  return valuesOf(points).map((value, index) => {
    const barHeight = Math.max(heightOf(value), value > 0 ? 4 : 2);
    return {
      x: SIDE + room * placeOf(index, points.length),
      y: height - 14 - barHeight,
      width: barWidth,
      height: barHeight,
    };
  });
}

/** A chosen bar that is too thin to be seen among its neighbours spreads over them. */
export function chosenBar(bar: Bar): Bar {
  const width = Math.max(bar.width, 3);
  return { ...bar, x: bar.x - (width - bar.width) / 2, width };
}

/** Where the line of a target crosses the bars. */
export const targetY = (points: readonly ChartPoint[], height: number, target: number): number =>
  height - 14 - barScale(points, height, target)(target);

/** Where the points of a line stand. All the same, they lie in the middle. */
export function lineOf(points: readonly ChartPoint[], { width, height }: ChartSize): { x: number; y: number }[] {
  const { min, max } = rangeOf(points);
  return valuesOf(points).map((value, index) => ({
    x: SIDE + placeOf(index, points.length) * (width - 2 * SIDE),
    y: 8 + (max === min ? 0.5 : (max - value) / (max - min)) * (height - 30),
  }));
}

/** Which of `count` points a touch at `x` means, over bars and lines alike; undefined when it means none. */
export function indexAt(x: number, width: number, count: number): number | undefined {
  const index = Math.round(((x - SIDE) / (width - 2 * SIDE)) * (count - 1));
  return width > 0 && Number.isFinite(index) ? Math.min(count - 1, Math.max(0, index)) : undefined;
}

export interface Change {
  isRise: boolean;
  isBetter: boolean;
  /** Never negative. */
  amount: number;
}

/** How a point differs from the one before it; undefined when it doesn't. */
export function changeAt(points: readonly ChartPoint[], index: number, lowerIsBetter: boolean): Change | undefined {
  const difference = (points[index]?.value ?? 0) - (points[index - 1]?.value ?? NaN);
  if (!difference) return undefined;
  return { isRise: difference > 0, isBetter: difference > 0 !== lowerIsBetter, amount: Math.abs(difference) };
}

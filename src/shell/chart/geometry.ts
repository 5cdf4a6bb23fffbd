export interface ChartPoint {
  /** Such as a short date. */
  label: string;
  value: number;
}

export interface ChartSize {
  width: number;
  height: number;
}

const SIDE = 6;
const BAR_GAP = 5;

const valuesOf = (points: readonly ChartPoint[]) => points.map(({ value }) => value);

export function rangeOf(points: readonly ChartPoint[]): { min: number; max: number } {
  const values = valuesOf(points);
  return { min: Math.min(...values), max: Math.max(...values) };
}

export interface Bar extends ChartSize {
  x: number;
  y: number;
}

/** Bars grow from zero, or from the lowest value where one lies below it. None is too low to be seen. */
export function barsOf(points: readonly ChartPoint[], { width, height }: ChartSize): Bar[] {
  const { min, max } = rangeOf(points);
  const base = Math.min(min, 0);
  const barWidth = (width - 2 * SIDE - BAR_GAP * (points.length - 1)) / points.length;
  return valuesOf(points).map((value, index) => {
    const share = (value - base) / (max - base || 1);
    const barHeight = Math.max(share * (height - 22), value > 0 ? 4 : 2);
    return { x: SIDE + index * (barWidth + BAR_GAP), y: height - 14 - barHeight, width: barWidth, height: barHeight };
  });
}

/** Where the points of a line stand; a single one makes no line. */
export function lineOf(points: readonly ChartPoint[], { width, height }: ChartSize): { x: number; y: number }[] {
  if (points.length < 2) return [];
  const { min, max } = rangeOf(points);
  return valuesOf(points).map((value, index) => ({
    x: SIDE + (index / (points.length - 1)) * (width - 2 * SIDE),
    y: 8 + ((max - value) / (max - min || 1)) * (height - 30),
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

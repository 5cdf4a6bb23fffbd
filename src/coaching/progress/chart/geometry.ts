export interface Point {
  x: number;
  y: number;
}

interface Plot {
  points: readonly Point[];
  /** From the lowest to the highest. */
  grid: readonly { y: number; value: number }[];
}

export const HEIGHT = 180;
/** Where the lines begin; the values stand before them. */
export const LEFT = 44;
const RIGHT = 16;
export const TOP = 12;
export const BOTTOM = 152;
/** What a date takes. */
export const LABEL_WIDTH = 40;
export const RING = { radius: 4, width: 1.5 } as const;

const lengthOf = (width: number) => width - LEFT - RIGHT;

/** Where the values stand, the oldest at the left. Values that are all the same make a line in the middle. */
export function plotOf(values: readonly number[], width: number): Plot {
  const [low, high] = [Math.min(...values), Math.max(...values)];
  const air = low === high ? Math.max(0.1 * low, 1) : 0;
  const [from, to] = [low - air, high + air];
  const yOf = (value: number) => BOTTOM - ((value - from) / (to - from)) * (BOTTOM - TOP);
  const xOf = (index: number) => LEFT + (values.length > 1 ? index / (values.length - 1) : 0.5) * lengthOf(width);
  return {
    points: values.map((value, index) => ({ x: xOf(index), y: yOf(value) })),
    grid: [from, (from + to) / 2, to].map((value) => ({ value, y: yOf(value) })),
  };
}

/** Which of the logs a touch means. */
export const nearestIndex = (points: readonly Point[], x: number): number =>
  points.reduce((best, point, index) => (Math.abs(point.x - x) < Math.abs(points[best]!.x - x) ? index : best), 0);

const stepOf = (points: readonly Point[]) => (points.length > 1 ? points[1]!.x - points[0]!.x : Infinity);

/** In a long history the rings would lie on each other. */
export const hasRings = (points: readonly Point[]): boolean => stepOf(points) >= 2 * RING.radius + RING.width;

/** Under which points a date stands: all of a few, or about five; the last one always. */
export function datedIndexes(points: readonly Point[]): number[] {
  const last = points.length - 1;
  const every = points.length <= 8 ? 1 : Math.ceil(points.length / 5);
  const hasRoom = (index: number) => every === 1 || (last - index) * stepOf(points) >= LABEL_WIDTH;
  return points.flatMap((_, index) => (index === last || (index % every === 0 && hasRoom(index)) ? index : []));
}

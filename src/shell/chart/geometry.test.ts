/*
 * Pins the chart arithmetic to exact numbers, mostly on a canvas of 300 by 110. Bars and lines
 * keep 6 free at each side, and their drawing height is 110 - 22 = 88 for bars and 110 - 30 = 80
 * for lines.
 */
import { barsOf, changeAt, indexAt, lineOf, targetY } from './geometry';

const series = (...values: number[]) => values.map((value) => ({ label: String(value), value }));
const size = { width: 300, height: 110 };

it('draws bars from zero, and even the smallest can be seen', () => {
  const bars = barsOf(series(0, 10, 0.01, 5, 8), size);
  // The largest value, 10, takes the full 88 and 5 takes half. 0.01 would come to 0.088 and is
  // lifted to 4, while zero gets 2.
  expect(bars.map(({ height }) => height)).toEqual([2, 88, 4, 44, expect.closeTo(70.4)]);
  expect(bars.map(({ width }) => width)).toEqual(Array(5).fill(40));
  expect(bars.map(({ x }) => x)).toEqual([6, 68, 130, 192, 254].map((x) => expect.closeTo(x)));
  for (const { y, height } of bars) expect(y + height).toBeCloseTo(96);
});

it('has room for a bar a day of a whole year', () => {
  const bars = barsOf(series(...Array.from({ length: 365 }, (_, day) => 2000 + day)), size);
  for (const { width } of bars) expect(width).toBeGreaterThan(0.5);
  expect(bars[364]!.x + bars[364]!.width).toBeCloseTo(294);
});

it('keeps a target above all bars in sight', () => {
  // The target of 20 stretches the scale beyond the highest bar, so its line lies at 110 - 14 - 88
  // = 8 and the bar of 10 shrinks to 44.
  expect(targetY(series(5, 10), 110, 20)).toBe(8);
  expect(barsOf(series(5, 10), size, 20).map(({ height }) => height)).toEqual([22, 44]);
  expect(targetY(series(5, 10), 110, 5)).toBe(52);
});

it('draws bars from the lowest value below zero', () => {
  // The base is -2 and the span 6, so zero stands 2 / 6 of 88 high.
  expect(barsOf(series(-2, 0, 4), size).map(({ height }) => height)).toEqual([2, expect.closeTo(88 / 3), 88]);
  expect(barsOf(series(-3, -3), size).map(({ height }) => height)).toEqual([2, 2]);
  expect(barsOf(series(7), size)).toEqual([{ x: 130, y: 8, width: 40, height: 88 }]);
});

it('lets a line use the whole height, and equal values or a single one lie in the middle', () => {
  expect(lineOf(series(5, 9, 1), size)).toEqual([
    { x: 6, y: 48 },
    { x: 150, y: 8 },
    { x: 294, y: 88 },
  ]);
  expect(lineOf(series(4, 4), size).map(({ y }) => y)).toEqual([48, 48]);
  expect(lineOf(series(4), size)).toEqual([{ x: 150, y: 48 }]);
});

// With five points the step is 72 wide, so the border between the first two lies at 6 + 36 = 42,
// which rounds up.
it.each([
  [6, 5, 0],
  [-20, 5, 0],
  [294, 5, 4],
  [999, 5, 4],
  [41, 5, 0],
  [42, 5, 1],
  [150, 1, 0],
  [NaN, 5, undefined],
])('a touch at %d among %d points means %p', (x, count, index) => expect(indexAt(x, 300, count)).toBe(index));

it('ignores touches before the chart has a width', () => expect(indexAt(10, 0, 5)).toBeUndefined());

it('knows a change for the better', () => {
  const weights = series(80, 79.5, 79.5);
  expect(changeAt(weights, 1, true)).toEqual({ isRise: false, isBetter: true, amount: 0.5 });
  expect(changeAt(weights, 1, false)).toMatchObject({ isBetter: false });
  expect(changeAt(series(1, 3), 1, true)).toEqual({ isRise: true, isBetter: false, amount: 2 });
  expect([changeAt(weights, 0, true), changeAt(weights, 2, true)]).toEqual([undefined, undefined]);
});

/*
 * Pins down the chart's geometry with plain numbers, without drawing anything. At this width the
 * plot runs from 44 to 364 across and from 12 to 152 down, and the expected positions follow from
 * that.
 */
import { datedIndexes, hasRings, nearestIndex, plotOf } from './geometry';

const WIDTH = 380;
const plot = (...values: number[]) => plotOf(values, WIDTH);
/**
 * Evenly rising values, as only the count matters for the distance between points.
 */
const history = (count: number) => plot(...Array.from({ length: count }, (_, index) => index)).points;
const gridOf = (...values: number[]) => plot(...values).grid.map(({ value }) => value);

test('a single log stands in the middle, with a range around it', () => {
  expect(plot(100).points).toEqual([{ x: 204, y: 82 }]);
  // The air around a single value is a tenth of it, but at least 1: 10 for 100, and 1 for 5 and
  // for 0.
  expect(gridOf(100)).toEqual([90, 100, 110]);
  expect(gridOf(5)).toEqual([4, 5, 6]);
  expect(gridOf(0)).toEqual([-1, 0, 1]);
});

test('a history lies between its lowest and its highest value', () => {
  expect(plot(20, 30, 40).points).toEqual([
    { x: 44, y: 152 },
    { x: 204, y: 82 },
    { x: 364, y: 12 },
  ]);
  expect(plot(7, 7, 7).points.map(({ y }) => y)).toEqual([82, 82, 82]);
});

test('in a year of logs a touch means the nearest one, and no rings lie on each other', () => {
  // 156 logs over 320 lie about 2.06 apart, so 0.9 beside a point is still nearer to it than to
  // the next. Rings need 9.5.
  const year = history(156);
  for (const index of [0, 77, 155]) expect(nearestIndex(year, year[index]!.x + 0.9)).toBe(index);
  expect(nearestIndex(year, 0)).toBe(0);
  expect([hasRings(year), hasRings(history(20)), hasRings(history(1))]).toEqual([false, true, true]);
});

// With 22 logs every fifth is due, but 20 is only about 15 before the last, less than the 40 a
// date takes.
test.each([
  [1, [0]],
  [8, [0, 1, 2, 3, 4, 5, 6, 7]],
  [9, [0, 2, 4, 6, 8]],
  [20, [0, 4, 8, 12, 16, 19]],
  // One under 20 would run into the last one.
  [22, [0, 5, 10, 15, 21]],
])('%d logs have their dates under %j', (count, dated) => expect(datedIndexes(history(count))).toEqual(dated));

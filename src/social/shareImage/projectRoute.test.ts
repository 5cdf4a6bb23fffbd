/*
 * Pins projected routes to exact coordinates in one small box. With a padding of 10 on each side
 * of 120 × 80, a drawing has 100 × 60 to fill, and the expected numbers follow from that.
 */
import type { RoutePoint } from '@/core/route';
import { projectRoute } from './projectRoute';

const box = { width: 120, height: 80, padding: 10 };

it.each<[string, RoutePoint[], string]>([
  [
    'north as a line in the middle',
    [
      [10, 5],
      [10.5, 5],
      [11, 5],
    ],
    '60.0,70.0 60.0,40.0 60.0,10.0',
  ],
  // A degree of longitude is half as long there.
  [
    'a square at 60° as a square',
    [
      [59.5, 0],
      [59.5, 2],
      [60.5, 2],
      [60.5, 0],
    ],
    '30.0,70.0 90.0,70.0 90.0,10.0 30.0,10.0',
  ],
  [
    'somebody who stood still in the middle',
    [
      [41.88, -87.63],
      [41.88, -87.63],
    ],
    '60.0,40.0 60.0,40.0',
  ],
])('draws %s', (_, route, points) => expect(projectRoute(route, box)?.points).toBe(points));

// The way is about 1 wide and 0.25 high, so the width limits the scale to 100, and the 25 of
// height sits centred between 27.5 and 52.5.
it('says where the way starts and ends, and draws nothing without one', () => {
  const way = projectRoute(
    [
      [0, 0],
      [0, 1],
      [0.25, 1],
    ],
    box,
  )!;
  expect([way.start, way.end]).toEqual([
    [expect.closeTo(10), expect.closeTo(52.5)],
    [expect.closeTo(110), expect.closeTo(27.5)],
  ]);
  // A single point or no route gives null, not an empty drawing.
  expect(projectRoute([[0, 0]], box)).toBeNull();
  expect(projectRoute(null, box)).toBeNull();
});

/*
 * Pins the geometry of a drawn route with small coordinates that can be worked out by hand: the
 * smoothing, the two map regions and the test for a closed loop.
 */
import type { RoutePoint } from '@/core/route';
import { endsWhereItBegan, regionForRoute, sightOf, smoothCoords } from './routeShape';

const corner: RoutePoint[] = [
  [0, 0],
  [0, 1],
  [1, 1],
];

it('runs a curve through every point', () => {
  const smooth = smoothCoords(corner);
  // Two gaps of four steps each, plus the starting point, make 9, so the given points sit at every
  // fourth index.
  expect(smooth).toHaveLength(9);
  expect([smooth[0], smooth[4], smooth[8]]).toEqual(corner);
  // Before the corner it swings out, as a runner does.
  expect(smooth[2]).toEqual([-0.0625, 0.5]);
});

it('draws straight lines where a curve makes no sense or takes too long', () => {
  const long = Array.from({ length: 1501 }, (_, index): RoutePoint => [index, index]);
  expect(smoothCoords(long)).toBe(long);
  // 1500 points are the most that get smoothed, and they have 1499 gaps.
  expect(smoothCoords(long.slice(1))).toHaveLength(1 + 4 * 1499);
  expect(smoothCoords(corner.slice(1))).toEqual(corner.slice(1));
});

it('opens with air around the way, and not too close', () => {
  const { south, north, west, east } = regionForRoute([
    [41.8, -87.6],
    [41.9, -87.6],
  ]);
  // The height is 0.1 × 1.4; the width is 0 and gets the least span.
  expect([north - south, east - west]).toEqual([expect.closeTo(0.14), expect.closeTo(0.004)]);
  expect([(north + south) / 2, (east + west) / 2]).toEqual([expect.closeTo(41.85), expect.closeTo(-87.6)]);
});

it('takes in the whole way, and more where a runner stood still', () => {
  expect(sightOf(corner)).toEqual({ south: 0, west: 0, north: 1, east: 1 });
  const { south, north } = sightOf([corner[0]!, corner[0]!]);
  expect(north - south).toBeCloseTo(0.001);
});

it('knows a way that ends where it began, however large it is', () => {
  expect(endsWhereItBegan(corner)).toBe(false);
  // The extent is about 1.41, so the limit is about 0.07: 0.028 apart meets, 0.2 doesn't.
  expect(endsWhereItBegan([...corner, [0.02, 0.02]])).toBe(true);
  expect(endsWhereItBegan([...corner, [0.2, 0]])).toBe(false);
});

/*
 * Checks the thinning of a route on made-up tracks laid out in metres around latitude and
 * longitude 0, where one factor serves both directions.
 */
import type { RoutePoint } from '@/core/route';
import { simplifyRouteForSave } from './simplifyRoute';

const METRE = 1 / 111_320;
const points = (count: number, place: (index: number) => [north: number, east: number]): RoutePoint[] =>
  Array.from({ length: count }, (_, index) => {
    const [north, east] = place(index);
    return [north * METRE, east * METRE];
  });

it('sends only what can be seen on a map', () => {
  // The track sways by 1 m, which is within the tolerance of 1.5 m.
  const straight = points(500, (index) => [index * 5, index % 2]);
  expect(simplifyRouteForSave(straight)).toEqual([straight[0], straight[499]]);

  const corner = points(201, (index) => [Math.min(index, 100) * 5, Math.max(index - 100, 0) * 5]);
  expect(simplifyRouteForSave(corner)).toEqual([corner[0], corner[100], corner[200]]);

  // Start and end coincide here, so distances are measured from that one point, and the turn at 50
  // m is the farthest.
  const thereAndBack = points(101, (index) => [50 - Math.abs(index - 50), 0]);
  expect(simplifyRouteForSave(thereAndBack)).toEqual([thereAndBack[0], thereAndBack[50], thereAndBack[100]]);
});

it('sends at most 3000 points and the last one', () => {
  // Every bend stands out, so 5000 points remain and every second one is taken: 2500 with an even
  // index, and the last.
  const zigzag = points(5000, (index) => [index * 5, (index % 2) * (20 + 10 * Math.sin(index))]);
  const sent = simplifyRouteForSave(zigzag);
  expect(sent).toHaveLength(2501);
  expect(sent.slice(-2)).toEqual([zigzag[4998], zigzag[4999]]);
});

import type { MapRegion } from '@/native/map/types';

import type { RoutePoint } from '@/core/route';

const STEPS = 4;
/** Longer ways are smooth enough, and would be slow to draw. */
const MOST_SMOOTHED = 1500;

/** A curve through every point of the way: uniform Catmull-Rom, in degrees. */
export function smoothCoords(points: readonly RoutePoint[]): readonly RoutePoint[] {
  if (points.length < 3 || points.length > MOST_SMOOTHED) return points;
  const at = (index: number) => points[Math.min(Math.max(index, 0), points.length - 1)]!;
  const smooth = [points[0]!];
  for (let index = 0; index < points.length - 1; index++) {
    const around = [at(index - 1), at(index), at(index + 1), at(index + 2)] as const;
    for (let step = 1; step <= STEPS; step++)
      smooth.push([curve(around, 0, step / STEPS), curve(around, 1, step / STEPS)]);
  }
  return smooth;
}

type Around = readonly [RoutePoint, RoutePoint, RoutePoint, RoutePoint];

function curve(around: Around, side: 0 | 1, t: number): number {
  const [p0, p1, p2, p3] = around.map((point) => point[side]) as [number, number, number, number];
  return (
    0.5 * (2 * p1 + (p2 - p0) * t + (2 * p0 - 5 * p1 + 4 * p2 - p3) * t ** 2 + (3 * p1 - p0 - 3 * p2 + p3) * t ** 3)
  );
}

/** The region of the points, larger by a factor and at least so many degrees wide. */
function regionAround(points: readonly RoutePoint[], factor: number, leastSpan: number): MapRegion {
  let [south, west, north, east] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const [latitude, longitude] of points) {
    [south, north] = [Math.min(south, latitude), Math.max(north, latitude)];
    [west, east] = [Math.min(west, longitude), Math.max(east, longitude)];
  }
  const half = (span: number) => Math.max(span * factor, leastSpan) / 2;
  const [up, across] = [half(north - south), half(east - west)];
  const [latitude, longitude] = [(south + north) / 2, (west + east) / 2];
  return { south: latitude - up, west: longitude - across, north: latitude + up, east: longitude + across };
}

/** Where the map opens. */
export const regionForRoute = (points: readonly RoutePoint[]) => regionAround(points, 1.4, 0.004);

/** What a map of the whole way has to show. */
export const sightOf = (points: readonly RoutePoint[]) => regionAround(points, 1, 0.001);

/** Closer than this part of the whole way's extent, one mark would cover the other. */
const MEETING = 0.05;

export function endsWhereItBegan(points: readonly RoutePoint[]): boolean {
  const [[startLatitude, startLongitude], [latitude, longitude]] = [points[0]!, points.at(-1)!];
  const { south, west, north, east } = sightOf(points);
  const across = Math.cos((latitude * Math.PI) / 180);
  const apart = Math.hypot(latitude - startLatitude, (longitude - startLongitude) * across);
  return apart < MEETING * Math.hypot(north - south, (east - west) * across);
}

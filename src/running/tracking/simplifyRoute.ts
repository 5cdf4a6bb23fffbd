import type { RoutePoint } from '@/core/route';
import { RouteSmoother } from './routeSmoother';

const TOLERANCE_M = 1.5;
const MOST_POINTS = 3000;

/** Metres from a point to the nearest one of the line between two others. */
export function perpDistM(point: RoutePoint, from: RoutePoint, to: RoutePoint, cosLat: number): number {
  // Called hundreds of thousands of times for one run, so it makes no objects.
  const north = (to[0] - from[0]) * RouteSmoother.M_PER_DEG;
  const east = (to[1] - from[1]) * RouteSmoother.M_PER_DEG * cosLat;
  const pointNorth = (point[0] - from[0]) * RouteSmoother.M_PER_DEG;
  const pointEast = (point[1] - from[1]) * RouteSmoother.M_PER_DEG * cosLat;
  const length = north * north + east * east;
  const along = length === 0 ? 0 : (pointNorth * north + pointEast * east) / length;
  const t = Math.min(Math.max(along, 0), 1);
  const awayNorth = pointNorth - t * north;
  const awayEast = pointEast - t * east;
  return Math.sqrt(awayNorth * awayNorth + awayEast * awayEast);
}

/** Leaves out what nobody could see on a map (Douglas-Peucker), so that hours of running are quickly sent. */
export function simplifyRouteForSave(route: readonly RoutePoint[]): RoutePoint[] {
  if (route.length <= 2) return [...route];
  const cosLat = Math.max(0.2, Math.cos((route[0]![0] * Math.PI) / 180));
  const last = route.length - 1;
  const isKept = new Set([0, last]);
  const ranges: [number, number][] = [[0, last]];
  for (let range = ranges.pop(); range; range = ranges.pop()) {
    const [start, end] = range;
    let farthest = start;
    let distance = TOLERANCE_M;
    for (let index = start + 1; index < end; index++) {
      const away = perpDistM(route[index]!, route[start]!, route[end]!, cosLat);
      if (away > distance) [farthest, distance] = [index, away];
    }
    if (farthest === start) continue;
    isKept.add(farthest);
    ranges.push([start, farthest], [farthest, end]);
  }

  const kept = route.filter((_, index) => isKept.has(index));
  if (kept.length <= MOST_POINTS) return kept;
  const stride = Math.ceil(kept.length / MOST_POINTS);
  return kept.filter((_, index) => index % stride === 0 || index === kept.length - 1);
}

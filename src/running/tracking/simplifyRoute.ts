import type { RoutePoint } from '../records';
import { RouteSmoother } from './routeSmoother';

const TOLERANCE_M = 1.5;
const MOST_POINTS = 3000;

/** Metres from a point to the nearest one of the line between two others. */
export function perpDistM(point: RoutePoint, from: RoutePoint, to: RoutePoint, cosLat: number): number {
  const toMetres = ([lat, lon]: RoutePoint) =>
    [lon * cosLat * RouteSmoother.M_PER_DEG, lat * RouteSmoother.M_PER_DEG] as const;
  const [x, y] = toMetres(point);
  const [fromX, fromY] = toMetres(from);
  const [toX, toY] = toMetres(to);
  const length = (toX - fromX) ** 2 + (toY - fromY) ** 2;
  const along = length === 0 ? 0 : ((x - fromX) * (toX - fromX) + (y - fromY) * (toY - fromY)) / length;
  const t = Math.min(Math.max(along, 0), 1);
  return Math.hypot(x - fromX - t * (toX - fromX), y - fromY - t * (toY - fromY));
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

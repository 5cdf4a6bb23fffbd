import type { RoutePoint } from '../records';

export interface RouteMapProps {
  route: readonly RoutePoint[];
  /** While a run is recorded: shows where the runner is and keeps the newest point in the middle. */
  follow?: boolean;
  /** Where the map opens while the route has fewer than two points. */
  center?: RoutePoint | null;
  height?: number | 'fill';
  rounded?: boolean;
  /** Six hex digits: the halo appends two more. */
  accent?: string;
}

export function RouteMap(_: RouteMapProps) {
  return null;
}

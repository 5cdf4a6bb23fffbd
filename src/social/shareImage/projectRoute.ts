import type { RoutePoint } from '@/core/route';
import type { DrawingBox } from '@/running/elevationProfile';

type Place = readonly [x: number, y: number];

export interface ProjectedRoute {
  /** Of an SVG polyline. */
  points: string;
  start: Place;
  end: Place;
}

/** Towards the poles a route would otherwise shrink to a line. */
const LEAST_SHRINK = 0.2;
const LEAST_SPAN = 0.00001;

/** The shape of a way, north up and as large as the box allows, in its middle. */
export function projectRoute(
  route: readonly RoutePoint[] | null | undefined,
  { width, height, padding }: DrawingBox,
): ProjectedRoute | null {
  if (!Array.isArray(route) || route.length < 2) return null;
  const latitude = route.reduce((sum, [north]) => sum + north, 0) / route.length;
  const shrink = Math.max(LEAST_SHRINK, Math.cos((latitude * Math.PI) / 180));
  const across = extent(route.map(([, east]) => east * shrink));
  const down = extent(route.map(([north]) => -north));
  const scale = Math.min((width - 2 * padding) / across.span, (height - 2 * padding) / down.span);
  const place = (index: number): Place => {
    // However far a single place is enlarged, it has no corner to begin at.
    if (across.isPoint && down.isPoint) return [width / 2, height / 2];
    return [
      (width - across.span * scale) / 2 + across.from(index) * scale,
      (height - down.span * scale) / 2 + down.from(index) * scale,
    ];
  };
  const places = route.map((_, index) => place(index));
  return {
    points: places.map(([x, y]) => `${x.toFixed(1)},${y.toFixed(1)}`).join(' '),
    start: places[0]!,
    end: places.at(-1)!,
  };
}

function extent(values: number[]) {
  const least = values.reduce((a, b) => Math.min(a, b));
  const span = values.reduce((a, b) => Math.max(a, b)) - least;
  return { span: Math.max(span, LEAST_SPAN), isPoint: span === 0, from: (index: number) => values[index]! - least };
}

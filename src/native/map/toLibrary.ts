/*
 * Puts points, regions and strokes into the shapes that MapLibre takes on the phone and in the
 * browser alike.
 */
import type { MapPoint, MapRegion, Stroke } from './types';

// How both map libraries want things said: the longitude comes first.

export const lngLat = ([latitude, longitude]: MapPoint): [number, number] => [longitude, latitude];

export const boundsOf = ({ west, south, east, north }: MapRegion): [number, number, number, number] => [
  west,
  south,
  east,
  north,
];

/**
 * The points `[52, 13], [53, 14]` become one part, `[[13, 52], [14, 53]]`. Fewer than two give no
 * part, so the source can exist before there is a line.
 */
export const lineData = (points: readonly MapPoint[]) => ({
  type: 'Feature' as const,
  properties: {},
  geometry: { type: 'MultiLineString' as const, coordinates: points.length > 1 ? [points.map(lngLat)] : [] },
});

export const strokeStyle = ({ color, width, opacity = 1 }: Stroke) => ({
  layout: { 'line-join': 'round' as const, 'line-cap': 'round' as const },
  paint: { 'line-color': color, 'line-width': width, 'line-opacity': opacity },
});

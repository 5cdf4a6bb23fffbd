/*
 * Turns points and strokes into the GeoJSON and the layer properties from which MapLibre draws a
 * line.
 */
import type { MapPoint, Stroke } from './types';

/** Map libraries name the longitude first. */
export const lngLat = ([latitude, longitude]: MapPoint): [number, number] => [longitude, latitude];

/**
 * One point makes no line: with fewer than two the feature stays valid but has no coordinates, and
 * nothing is drawn.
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

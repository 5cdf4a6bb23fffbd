/** Latitude and longitude, in degrees. */
export type RoutePoint = readonly [number, number];

/** As the server sends it. */
export const routeFrom = (points: unknown): RoutePoint[] =>
  Array.isArray(points)
    ? points.flatMap((point: unknown): RoutePoint[] => {
        const [latitude, longitude] = Array.isArray(point) ? point.map(Number) : [];
        return Number.isFinite(latitude) && Number.isFinite(longitude) ? [[latitude!, longitude!]] : [];
      })
    : [];

const EARTH_DIAMETER_M = 12_742_000;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** Metres between two places, along the ground. */
export function haversineM(lat1: number, lon1: number, lat2: number, lon2: number): number {
  const h =
    Math.sin(radians(lat2 - lat1) / 2) ** 2 +
    Math.cos(radians(lat1)) * Math.cos(radians(lat2)) * Math.sin(radians(lon2 - lon1) / 2) ** 2;
  return EARTH_DIAMETER_M * Math.asin(Math.sqrt(h));
}

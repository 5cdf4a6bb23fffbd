import ways from '../../map/ways.json';

export type Way = [number, number][];

const EARTH_RADIUS_M = 6_371_009;
const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

/** Good enough within a city. */
export function metresBetween([latitude, longitude]: Way[number], [toLatitude, toLongitude]: Way[number]): number {
  const east = toRadians(toLongitude - longitude) * Math.cos(toRadians(latitude));
  return Math.hypot(toRadians(toLatitude - latitude), east) * EARTH_RADIUS_M;
}

/** The first metres of a way, to a tenth of a kilometre where it ends in between. */
function beginningOf(points: Way, metres: number): Way {
  let left = metres;
  for (let index = 1; index < points.length; index += 1) {
    const [from, to] = [points[index - 1]!, points[index]!];
    const length = metresBetween(from, to);
    if (length >= left) {
      const turn = [0, 1].map((axis) => {
        const value = from[axis]! + ((to[axis]! - from[axis]!) * left) / length;
        return Math.round(value * 1e5) / 1e5;
      });
      return [...points.slice(0, index), turn as Way[number]];
    }
    left -= length;
  }
  return points;
}

const known = new Map<string, Way>();
const ROUNDS = ways.filter(({ points }) => String(points[0]) === String(points.at(-1)));

/**
 * A way of about that length through the city: a round where there is one, otherwise out and back the same way. `choice`
 * picks among several. The same way is the same list, so that a hundred runs of it take the room of one.
 */
export function wayOf(km: number, choice: number, isExact: boolean): Way {
  const rounds = ROUNDS.filter(({ meters }) => !isExact && Math.abs(meters / 1000 - km) <= 0.05 * km);
  const fitting = rounds.length > 0 ? rounds : ways.filter(({ meters }) => meters >= km * 500);
  const way = fitting[Math.floor(choice * fitting.length)] ?? ways[0]!;
  const half = rounds.length > 0 ? 0 : Math.round(km * 5) * 100;
  const name = `${way.name} ${half}`;
  const points = way.points as Way;
  const found = known.get(name) ?? (half ? thereAndBack(beginningOf(points, half)) : points);
  known.set(name, found);
  return found;
}

const thereAndBack = (way: Way): Way => [...way, ...way.slice(0, -1).reverse()];

export const lengthOf = (way: Way): number =>
  way.reduce((metres, point, index) => metres + (index > 0 ? metresBetween(way[index - 1]!, point) : 0), 0);

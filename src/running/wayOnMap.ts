import type { MapLine, MapMark, MapViewProps } from '@/native/map/types';
import { color } from '@/shell/theme';

import type { RoutePoint } from '@/core/route';
import { endsWhereItBegan, sightOf, smoothCoords } from './routeShape';

const MARGIN = 40;
const MARK = 16;

/** A run's way as it is drawn everywhere: the only light on the map. */
export const lineOf = (route: readonly RoutePoint[], accent: string): MapLine => ({
  points: route.length > 1 ? smoothCoords(route) : [],
  strokes: [
    { color: accent, width: 10, opacity: 0x3a / 0xff },
    { color: accent, width: 4 },
  ],
});

export const endsOf = (route: readonly RoutePoint[]): MapMark[] => [
  // Where both meet, the start is a ring around the finish.
  { at: route[0]!, color: color.good, title: 'Start', size: endsWhereItBegan(route) ? MARK + 12 : MARK },
  { at: route.at(-1)!, color: color.bad, title: 'Finish', size: MARK },
];

export const wholeSight = (route: readonly RoutePoint[]): NonNullable<MapViewProps['sight']> => ({
  region: sightOf(route),
  margin: MARGIN,
});

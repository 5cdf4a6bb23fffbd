import { render, screen } from '@testing-library/react';

import type { RoutePoint } from '@/core/route';
import { RouteMap } from './RouteMap';

// No test machine has a graphics card: the map itself is looked at in the journeys.
jest.mock('@/native/map/MapView', () => ({ MapView: () => <p>map</p> }));

const here: RoutePoint = [41.9, -87.6];

it.each([
  ['No route recorded', <RouteMap key="" route={[]} />],
  ['No route recorded', <RouteMap key="" route={[here]} />],
  ['Waiting for GPS…', <RouteMap key="" route={[]} follow />],
  ['map', <RouteMap key="" route={[]} follow center={here} />],
  ['map', <RouteMap key="" route={[here, here]} />],
])('shows "%s" where there is no more', (text, map) => {
  render(map);
  expect(screen.getByText(text)).toBeTruthy();
});

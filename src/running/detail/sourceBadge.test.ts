/*
 * Checks the label for each origin, with and without a record from the watch.
 */
import { normalizeRun } from '../records';
import { sourceBadge } from './sourceBadge';

// `normalizeRun` fills in what a case leaves out, and a source without a badge of its own, like
// "strava", reads as "Manual".
it.each([
  [{ environment: 'treadmill', source: 'health', externalId: 'w' }, 'Treadmill + Watch'],
  [{ environment: 'treadmill' }, 'Treadmill'],
  [{ source: 'health', externalId: 'w' }, 'Watch'],
  [{ source: 'gps', externalId: 'w' }, 'GPS + Watch'],
  [{ source: 'gps' }, 'GPS'],
  [{ source: 'gpx', externalId: 'w' }, 'GPX import'],
  [{ source: 'strava', externalId: 'w' }, 'Manual + Watch'],
  [{}, 'Manual'],
])('%j comes from "%s"', (answer, label) => {
  expect(sourceBadge(normalizeRun(answer)).label).toBe(label);
});

/*
 * Pins the conversion of finish times between distances, including the limits at both ends and the
 * cases where a target is kept or dropped.
 */
import { seedK5, targetOver } from './raceDistances';

// The last two rows hit the limits: 600 s is raised to 720, and 5000 s is cut to 4000.
test.each([
  [5000, 1800, 1800],
  [10000, 2400, 1151],
  [21097, 7800, 1696],
  [42195, 16200, 1689],
  [5000, 600, 720],
  [5000, 5000, 4000],
])('%i m in %i s speak for 5K in %i s', (distance, time, expected) => {
  expect(seedK5(distance, time)).toBe(expected);
});

// In the last row the formula gives about 37,400 s, which the upper limit cuts to 28800.
test.each([
  ['the usual one becomes the usual one', 5000, 1800, 42195, 16200],
  ['a chosen one stays as good', 10000, 2970, 42195, 13663],
  ['and comes back with its distance', 42195, 13663, 10000, 2970],
  ['none stays none', 10000, null, 42195, null],
  ['one that was there before the distance stays', null, 2970, 10000, 2970],
  ['without a distance there is none', 10000, 2970, null, null],
  ['a very long one ends where the wheel does', 5000, 3900, 42195, 28800],
])('the target of a race over another distance: %s', (_, raceDistanceM, targetTimeS, distanceM, expected) => {
  expect(targetOver(distanceM, { raceDistanceM, targetTimeS })).toBe(expected);
});

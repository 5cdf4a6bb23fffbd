/*
 * Checks that rounding to tenths carries over into the minutes.
 */
import { clipTime } from './clipTime';

it.each([
  [0, '0:00.0'],
  [9.94, '0:09.9'],
  [59.96, '1:00.0'],
  [65.25, '1:05.3'],
])('shows %d seconds as %s', (seconds, text) => {
  expect(clipTime(seconds)).toBe(text);
});

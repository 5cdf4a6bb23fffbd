import { seedK5 } from './raceDistances';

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

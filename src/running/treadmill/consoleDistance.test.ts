/*
 * Checks how typed kilometres become metres, and when splits outlive a correction.
 */
import { keepsSplits, readConsoleDistance } from './consoleDistance';

it.each([
  ['  ', true, null],
  ['8,2', true, 8200],
  ['8.2 km', true, 8200],
  ['500', true, 500_000],
  ['0', false, null],
  ['600', false, null],
  ['km 8', false, null],
])('reads %p', (text, isValid, metres) => expect(readConsoleDistance(text)).toEqual({ isValid, metres }));

// Of 5000 m, 100 m are exactly the tolerance, which is already too much.
it.each([
  [null, true],
  [5050, true],
  [5100, false],
  [4800, false],
])('with %p m on the console, the kilometres of a run of 5 km hold: %p', (consoleM, holds) =>
  expect(keepsSplits(consoleM, 5000)).toBe(holds),
);

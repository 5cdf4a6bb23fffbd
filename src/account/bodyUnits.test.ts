/*
 * Pins down how weights and heights typed in either system reach the profile, and how a change of
 * units rewrites what a field shows.
 */
import { height, heightForProfile, weight, weightForProfile, type UnitSystem } from './bodyUnits';

test.each<[string, UnitSystem, string | null]>([
  ['75,5', 'metric', '75.50'],
  ['72.345', 'metric', '72.35'],
  ['71.005', 'metric', '71.01'],
  ['176.4', 'imperial', '80.01'],
  ['', 'metric', null],
  ['heavy', 'imperial', null],
])('a weight of "%s" (%s) goes out as %s kg', (text, units, sent) => {
  expect(weightForProfile(weight.read(text, units))).toBe(sent);
});

test('a height in inches goes out in whole centimetres', () => {
  // 70 / 0.3937007874 is 177.8, hence 178.
  expect(heightForProfile(height.read('70', 'imperial'))).toBe(178);
});

test('a change of units carries over what is a number', () => {
  // 80 × 2.2046226218 is 176.37, and one decimal makes it 176.4.
  expect(weight.convert('80', 'metric', 'imperial')).toBe('176.4');
  expect(height.convert('70,9', 'imperial', 'metric')).toBe('180.1');
  expect(weight.convert('80 or so', 'metric', 'imperial')).toBe('80 or so');
  expect(weight.show(80, 'metric')).toBe('80');
});

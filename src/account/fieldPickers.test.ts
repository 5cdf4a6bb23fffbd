/*
 * Pins down how the typed text of two profile fields is read: the search for a country and the
 * band of a body fat value.
 */
import { bodyFatBandOf } from './bodyFat';
import { COUNTRIES, findCountries } from './countries';

test('countries are found by any part of their name', () => {
  expect(COUNTRIES).toHaveLength(118);
  // Sorts a copy, since sort would reorder COUNTRIES itself and the check would prove nothing.
  expect([...COUNTRIES].sort()).toEqual(COUNTRIES);
  expect(findCountries(' UNITED ')).toEqual(['United Arab Emirates', 'United Kingdom', 'United States']);
  // toBe asks for the very same array: a blank search gives back the list itself.
  expect(findCountries('  ')).toBe(COUNTRIES);
});

// A comma counts as a decimal point, so "18,5" is read as 18.5. Values too low or too high and
// text that is no number have no band.
test.each([
  ['4.9', undefined],
  ['5', 'Very lean'],
  ['12', 'Athletic'],
  ['18,5', 'Fit'],
  ['33', 'High'],
  ['81', undefined],
  ['lean', undefined],
  ['', undefined],
])('a body fat of "%s" is %s', (text, label) => {
  expect(bodyFatBandOf(text)?.label).toBe(label);
});

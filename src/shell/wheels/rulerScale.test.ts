/*
 * Checks that values and offsets lead back to each other.
 */
import { createRulerScale } from './rulerScale';

it('has a place for each tenth, and a value for each place', () => {
  const { values, offsetOf, valueAt } = createRulerScale(0.5, 25);
  expect(values).toHaveLength(246);
  expect(values.map((value) => valueAt(offsetOf(value)))).toEqual(values);
  // From 0.5 to 9 there are 85 steps of 14 px.
  expect(offsetOf(9)).toBe(1190);
  expect(valueAt(1190 + 6)).toBe(9);
  // Beyond its ends, and between two steps.
  expect([valueAt(-50), valueAt(9999), offsetOf(9.04)]).toEqual([0.5, 25, 1190]);
});

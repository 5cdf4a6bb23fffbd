/*
 * Checks with tables of inputs and results how the panel's numbers are written, averaged and read
 * back from text.
 */
import {
  averageWorkoutPlayerMetric,
  editableWorkoutMetric,
  formatWorkoutPlayerMetric,
  numericWorkoutMetric,
} from './metrics';

// 0.25 becomes 2.5 tenths, which Math.round takes up to 3, hence '0.3'.
test.each([
  [8, '8'],
  [12.34, '12.3'],
  [62.5, '62.5'],
  [0.25, '0.3'],
  ['7.50', '7.5'],
  ['many', '—'],
  [undefined, '—'],
  [null, '—'],
])('%p is written as %p', (value, text) => expect(formatWorkoutPlayerMetric(value)).toBe(text));

// Number(null) is 0, so null counts towards the average while 'many' is dropped: (0 + 10) / 2 is
// 5.
test.each([
  [[], 5, 5],
  [[10, 'many', 20], 0, 15],
  [[null, 10], 0, 5],
])('the average of %p is, or else %p, %p', (values, fallback, average) =>
  expect(averageWorkoutPlayerMetric(values, fallback)).toBe(average),
);

test.each([
  ['-', '', 0],
  ['0', '', 0],
  ['12.5', '12.5', 12.5],
  ['12,5', '12,5', 12.5],
  ['-3', '-3', 0],
  ['many', 'many', 0],
])('the text %p is typed as %p and counts as %p', (text, typed, number) => {
  expect([editableWorkoutMetric(text), numericWorkoutMetric(text)]).toEqual([typed, number]);
});

/*
 * Checks the small rules by which an exercise's tile gets its initials, weight label, colour and
 * width.
 */
import { tileWidthFor } from './ExerciseThumbCarousel';
import { fallbackColorForItem, getWeightBadgeLabel, initialsForItem } from './tileRules';

// Blanks alone pass as a name but hold no words, hence "EX"; the empty name is replaced by
// "Exercise", hence "E".
test.each([
  ['bench press', 'BP'],
  ['Romanian  dead lift', 'RD'],
  ['Deadlift', 'D'],
  ['   ', 'EX'],
  ['', 'E'],
])('the initials of "%s" are %s', (name, initials) => {
  expect(initialsForItem({ name })).toBe(initials);
});

test.each([
  [20, '20 kg'],
  [22.5, '22.5 kg'],
  [22.46, '22.5 kg'],
  [0, null],
  [-5, null],
  [null, null],
])('a weight of %s reads %j', (weightKg, label) => {
  expect(getWeightBadgeLabel({ weightKg })).toBe(label);
});

test('an exercise without a picture keeps its colour', () => {
  // "A:" is 65 + 58, the fourth of five colours.
  expect(fallbackColorForItem({ name: 'A', muscleGroup: null })).toBe('#3a2d20');
});

// The expected widths are 82, about 94.5 and about 99.7.
test.each([
  [360, 82],
  [412, 326 / 3.45],
  [1280, 344 / 3.45],
])('on a window of %d, a tile is %d wide', (windowWidth, width) => {
  expect(tileWidthFor(windowWidth)).toBeCloseTo(width);
});

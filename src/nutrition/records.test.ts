/*
 * Checks how goal and food records are read from loosely shaped answers.
 */
import { normalizeWeekdayPlan } from './goalRecords';
import { normalizeFood } from './foodRecords';

// Wednesday names no mode and becomes 'normal', and its figure is turned from text into a number.
it('gives a day without a figure of its own none, also where an earlier version has saved 0', () => {
  expect(
    normalizeWeekdayPlan({ mon: { mode: 'fast' }, tue: { mode: 'light', calories: 0 }, wed: { calories: '1800.0' } }),
  ).toEqual({ mon: { mode: 'fast' }, tue: { mode: 'light' }, wed: { mode: 'normal', calories: 1800 } });
});

// Fat isn't in the answer and is read as 0.
it('finds the values of a food under either name', () => {
  expect(normalizeFood({ per100G: { calories: 61, protein_g: '3.2' } }).per100g).toMatchObject({
    calories: 61,
    proteinG: 3.2,
    fatG: 0,
  });
});

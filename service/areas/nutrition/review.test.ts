/** @jest-environment node */
import { coachedCalories } from './coach';
import { forecast, reviewDays } from './review';

const TODAY = '2027-03-10';

test.each([
  ['half a kilogram a week, and two to go', -0.5, -0.5, 78, '2027-04-07', true],
  ['slower than planned', -0.1, -0.5, 78, '2027-07-28', false],
  ['a little, where more was planned', -0.1, -0.25, 79, '2027-05-19', false],
  ['the wrong way', 0.3, -0.5, 78, null, false],
  ['no target weight', -0.5, -0.5, null, null, true],
  ['nearly nowhere', -0.01, -0.5, 78, null, false],
  ['steady as wished', 0.05, 0, null, null, true],
  ['too few weigh-ins', null, -0.5, 78, null, null],
])('%s', (_, weeklyChangeKg, rateKgPerWeek, targetWeightKg, projectedDate, onPace) => {
  const trend = { trendWeightKg: 80, weeklyChangeKg };
  expect(forecast(trend, { rateKgPerWeek, targetWeightKg }, TODAY)).toEqual({ projectedDate, onPace });
});

test.each([
  [2500, -0.5, 78, 1950],
  [2500, -0.5, null, 1950],
  [2500, 0.25, 85, 2780],
  [2500, 0, null, 2500],
  // The target is reached: from here on the weight stays.
  [2500, -0.5, 80, 2500],
  [2500, 0.25, 79, 2500],
  [1600, -0.75, 70, 1200],
])('who burns %i and wants %s kg a week towards %s kg eats %i', (burn, rateKgPerWeek, targetWeightKg, calories) => {
  const trend = { trendWeightKg: 80, weeklyChangeKg: null };
  expect(coachedCalories(burn, { rateKgPerWeek, targetWeightKg }, trend)).toBe(calories);
});

test('a week is measured by the targets of its days', () => {
  const target = { calories: 2000, proteinG: 150, carbsG: 0, fatG: 0 };
  const eaten = { carbsG: 0, fatG: 0 };
  const days = [
    { ...eaten, calories: 2190, proteinG: 140, target },
    { ...eaten, calories: 2300, proteinG: 130, target },
    { ...eaten, calories: 640, proteinG: 60, target: { ...target, calories: 550, proteinG: 60 } },
  ];
  expect(reviewDays(days)).toEqual({
    daysLogged: 3,
    avgCalories: 1710,
    avgProteinG: 110,
    proteinPct: 92,
    onTargetDays: 2,
  });
  expect(reviewDays([])).toMatchObject({ daysLogged: 0, avgCalories: null, proteinPct: null });
});

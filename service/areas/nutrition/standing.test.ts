/** @jest-environment node */
import { addDays } from '../../clock';
import { coachedCalories } from './coach';
import { outlookOf, type Aim } from './standing';

const TODAY = '2027-03-10';
const LOSE: Aim = { calories: 2000, rateKgPerWeek: -0.5, targetWeightKg: 78, pacedSince: '2027-01-01' };

/** A month of mornings that lead to 80 kg. */
const mornings = (kgPerWeek: number) =>
  Array.from({ length: 28 }, (_, day) => ({
    date: addDays(TODAY, day - 27),
    weightKg: 80 + ((day - 27) * kgPerWeek) / 7,
  }));

// Whole lives, and what people read in them, are in src/home/weightLives.test.ts.
test.each<[string, number, Partial<Aim>, object]>([
  ['just slow enough', -0.25, {}, { standing: 'on_pace', projectedDate: '2027-05-05' }],
  ['slower', -0.24, {}, { standing: 'behind', onPace: false }],
  ['slower, on as little as anybody may eat', -0.2, { calories: 1200 }, { standing: 'on_pace' }],
  ['just not too fast', -0.75, {}, { standing: 'on_pace' }],
  ['faster', -0.77, {}, { standing: 'ahead', onPace: true }],
  ['a little more than a little', 0.3, { rateKgPerWeek: 0.1, targetWeightKg: 85 }, { standing: 'on_pace' }],
  ['nearly nowhere', -0.01, {}, { standing: 'behind', projectedDate: null }],
  ['no target weight', -0.5, { targetWeightKg: null }, { standing: 'on_pace', projectedDate: null }],
  ['close to the target, and there to stay', 0, { targetWeightKg: 79.6 }, { standing: 'arrived', onPace: true }],
  ['close to the target, on the way', -0.5, { targetWeightKg: 79.6 }, { standing: 'on_pace' }],
  ['a pace of three weeks', -0.1, { pacedSince: addDays(TODAY, -21) }, { standing: 'behind' }],
  ['a pace of some days', -0.1, { pacedSince: addDays(TODAY, -20) }, { standing: 'unknown', projectedDate: null }],
  ['no coach', -0.5, { rateKgPerWeek: null }, { standing: 'unknown', onPace: null }],
])('%s', (_, kgPerWeek, changes, expected) => {
  expect(outlookOf(mornings(kgPerWeek), { ...LOSE, ...changes }, TODAY)).toMatchObject(expected);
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
  expect(coachedCalories(burn, { ...LOSE, rateKgPerWeek, targetWeightKg }, trend)).toBe(calories);
});

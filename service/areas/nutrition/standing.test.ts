/** @jest-environment node */
import { addDays } from '../../clock';
import { coachedCalories } from './coach';
import { outlookOf, type Aim } from './standing';

const TODAY = '2027-03-10';
/**
 * Half of the planned pace is just enough: at -0.25 kg a week, the 2 kg from 80 to 78 take 8
 * weeks, and 56 days from today is 5 May.
 */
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
  ['a pace of ten days and two weeks', -0.1, { pacedSince: addDays(TODAY, -23) }, { standing: 'behind' }],
  ['a pace of fewer days', -0.1, { pacedSince: addDays(TODAY, -22) }, { standing: 'unknown', projectedDate: null }],
  ['no coach', -0.5, { rateKgPerWeek: null }, { standing: 'unknown', onPace: null }],
])('%s', (_, kgPerWeek, changes, expected) => {
  // With a pace begun 23 days ago, ten days are left out as water and 14 mornings remain, whose
  // spread of 227.5 just passes the least of 227. One day fewer leaves 13 mornings and 182, so the
  // pace is unknown.
  expect(outlookOf(mornings(kgPerWeek), { ...LOSE, ...changes }, TODAY)).toMatchObject(expected);
});

test("water is no pace: neither that of a diet's first days nor what a holiday leaves", () => {
  const days = Array.from({ length: 42 }, (_, index) => 41 - index).map((ago) => ({ ago, date: addDays(TODAY, -ago) }));
  // Of 1.5 kg of water, about 0.05 are left after ten days.
  const fading = (days: number) => 1.5 * Math.exp(-days / 3);
  // Beneath the water, everybody here loses 1 kg in 14 days, which is exactly the planned pace.
  const weights = (waterKg: (ago: number) => number) =>
    days.map(({ ago, date }) => ({ date, weightKg: 80 + ago / 14 + waterKg(ago) }));

  const started = weights((ago) => (ago > 27 ? 1.5 : fading(27 - ago)));
  expect(outlookOf(started, { ...LOSE, pacedSince: addDays(TODAY, -27) }, TODAY).standing).toBe('on_pace');

  const wasAway = (ago: number) => ago <= 21 && ago > 14;
  // Seven days without meals, 21 to 15 days ago. The break covers them and as many after the
  // return, up to 8 days ago.
  const diary = days.filter(({ ago }) => !wasAway(ago)).map(({ date }) => date);
  const returned = weights((ago) => (ago > 14 ? 0 : 1 + fading(14 - ago))).filter(({ date }) => diary.includes(date));
  expect(outlookOf(returned, LOSE, TODAY, diary).standing).toBe('on_pace');
  // Without the days of meals no break is known, and the kilogram that stayed after the holiday
  // flattens the line.
  expect(outlookOf(returned, LOSE, TODAY).standing).toBe('behind');
});

// Losing 0.5 kg a week takes 550 kcal off the day. Gaining 0.25 adds 275, and 2775 is expected as
// 2780, in whole tens. In the last row, 1600 less 825 would be 775, so the least of 1200 holds.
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

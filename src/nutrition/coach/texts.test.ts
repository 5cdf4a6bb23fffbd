/*
 * Checks the coach's wording and figures on raw answers, passed through the same normalizers that
 * turn them into records. The tables cover the goal line, the signs and colours of the weekly
 * change, rounding, and the advice for somebody behind their plan.
 */
import { normalizeCoaching, normalizeReview } from '../coachRecords';
import { goalLine, outlookOf, statusStats } from './texts';

test.each([
  [{ goalType: 'lose', rateKgPerWeek: -0.5 }, '↓ Losing · 0.5 kg/week'],
  [{ goalType: 'gain', rateKgPerWeek: 0.25 }, '↑ Gaining · 0.25 kg/week'],
  [{ goalType: 'maintain', rateKgPerWeek: 0 }, '— Maintaining'],
  [{}, '— Maintaining'],
])('tells the goal %j', (goal, line) => expect(goalLine(normalizeCoaching({ goal }))).toBe(line));

// The colour follows the rounded text and not the raw number: -0.001 shows as 0.00 and so gets no
// colour.
test.each([
  [-0.2, '-0.20', 'good'],
  [0.15, '+0.15', 'warn'],
  [0.145, '+0.15', 'warn'],
  [0, '0.00', undefined],
  [-0.001, '0.00', undefined],
  [null, '—', undefined],
])('shows a weekly change of %s as %s', (weeklyChangeKg, value, color) => {
  const change = statusStats(normalizeCoaching({ weeklyChangeKg }))[2];
  expect(change).toMatchObject({ value });
  // Checked apart, because `toMatchObject` above says nothing about a colour it isn't given.
  expect(change?.color).toBe(color);
});

test('rounds halves up, as the scale would show them', () => {
  const [burn, trend] = statusStats(normalizeCoaching({ tdee: 2412.5, trendWeightKg: 72.35 }));
  expect([burn?.value, trend?.value]).toEqual(['2413', '72.4']);
});

/**
 * Planned is a loss of 0.5 kg a week, but the weight stands still, so only eating too much could
 * explain it.
 */
const week = { standing: 'behind', daysLogged: 7, onTargetDays: 1, rateKgPerWeek: -0.5, weeklyChangeKg: 0 };

// Against a target of 2150, 2640 is 490 more, told as 500, and 1700 is 450 less. 2200 is only 50
// off, below the 150 that count. Eating less can't explain a weight above the plan, so that case
// gets the general advice. With a planned rate of 0 there is no slower pace to offer, hence the
// text that ends at "to it."
test.each([
  ['eats more than planned', { ...week, avgCalories: 2640 }, /about 500 kcal a day more than your target.*slower pace/],
  ['eats by the target', { ...week, avgCalories: 2200, onTargetDays: 6 }, /next check-in will adjust/],
  ['had another target last week', { ...week, avgCalories: 2500, onTargetDays: 7 }, /next check-in will adjust/],
  ['wrote down two days', { ...week, avgCalories: 2640, daysLogged: 2, onTargetDays: 0 }, /next check-in will adjust/],
  ['eats less, and gains all the same', { ...week, avgCalories: 1700 }, /next check-in will adjust/],
  ['eats too little to gain', { ...week, avgCalories: 1700, rateKgPerWeek: 0.25 }, /about 450 kcal a day less/],
  [
    'eats more, and gains in place of staying',
    { ...week, avgCalories: 2640, rateKgPerWeek: 0, weeklyChangeKg: 0.4 },
    /to it\.$/,
  ],
])('who is off pace and %s reads why', (_, answer, advice) => {
  expect(outlookOf(normalizeReview(answer), 2150).advice).toMatch(advice);
});

/*
 * Checks the diary's rules with small tables of input and expected result, from sections and times
 * to the coach's line and the breakdown. Meals, slots and coaching are built by the normalizers
 * from camelCase answers, so the fallbacks for missing fields take part in the tests. Nothing is
 * rendered.
 */
import { normalizeCoaching } from '../coachRecords';
import { normalizeMeal, normalizeSlot } from '../records';
import { coachLine } from './coachLine';
import { dayLabel, readDay } from './days';
import { eatingWindow, wheelTime } from './mealTimes';
import { breakdown, writeAmount } from './nutrients';
import { diarySections } from './sections';

/**
 * The time serves as the name too, which lets the breakdown test tell its rows apart. `more` is
 * spread last and can override.
 */
const meal = (mealType: string, time: string | null, more = {}) =>
  normalizeMeal({ id: `${mealType}${time}`, mealType, time, name: `${time}`, ...more });

// The two lunches with a time arrive in the wrong order and must be sorted, with the untimed one
// last. A slot without meals keeps its section.
it('puts meals into the sections by their time, and what names no section behind them', () => {
  const slots = [
    normalizeSlot({ id: 1, key: 'lunch', name: 'Lunch' }),
    normalizeSlot({ id: 2, key: 'late', name: 'Late' }),
  ];
  const meals = [meal('snack', '10:00'), meal('lunch', null), meal('lunch', '12:30:00'), meal('lunch', '07:30')];
  expect(
    diarySections(slots, meals).map(({ name, icon, meals: own }) => [name, icon, own.map((one) => one.time)]),
  ).toEqual([
    ['Lunch', 'silverware-fork-knife', ['07:30', '12:30:00', null]],
    ['Late', 'silverware-fork-knife', []],
    ['Snack', 'food', ['10:00']],
  ]);
});

// No slots are given, so the name comes from the meal: its `sectionName` if there is one, or else
// its type made readable.
it.each([
  [{}, 'Before the run'],
  [{ sectionName: 'Pre-run' }, 'Pre-run'],
])('calls a deleted section what it was called: %j', (more, name) => {
  expect(diarySections([], [meal('before_the_run', '10:00', more)])[0]?.name).toBe(name);
});

// From 08:00 to 20:30 is 750 minutes, hence 12h 30m. A single time, or the same one twice, is no
// span.
it.each([
  [['20:30', null, '08:00:00'], '08:00–20:30  ·  12h 30m'],
  [['07:15', '19:15'], '07:15–19:15  ·  12h'],
  [['07:15'], null],
  [['07:15', '07:15', null], null],
])('of the meals at %j the eating window is %s', (times, window) => {
  expect(eatingWindow(times.map((time) => ({ time })))).toBe(window);
});

// 58 rounds to 60, which wraps to 0 while the hour stays 10.
it.each([
  ['12:03', 12, 5],
  ['10:58', 10, 0],
  ['23:57', 23, 55],
])('turns the wheels for %s to %i and %i', (time, hour, minute) => {
  expect(wheelTime(time)).toEqual({ hour, minute });
});

it.each([
  [' 2024-02-29 ', '2024-02-29'],
  ['2024-13-45', null],
  ['2023-02-29', null],
  ['2024-2-3', null],
])('reads the day %j as %s', (text, day) => expect(readDay(text)).toBe(day));

// Today is passed in, so the labels don't depend on when the test runs.
it.each([
  ['2025-03-04', 'Today'],
  ['2025-03-03', 'Yesterday'],
  ['2025-03-05', 'Tomorrow'],
  ['2025-02-25', 'Tuesday, Feb 25'],
])('calls %s %s', (day, label) => expect(dayLabel(day, '2025-03-04')).toBe(label));

const coaching = (goal: object, more = {}) => normalizeCoaching({ goal: { coachingEnabled: true, ...goal }, ...more });

// The third case still has a rate of -0.5, yet having arrived makes it read as maintaining.
it.each([
  [
    coaching({ goalType: 'lose', rateKgPerWeek: -0.5 }, { trendWeightKg: 82.4, weeklyChangeKg: -0.3 }),
    '↓ 0.5 kg/wk  ·  trend 82.4 ↘',
  ],
  [coaching({ goalType: 'maintain', rateKgPerWeek: 0 }, { weeklyChangeKg: 0 }), '— maintaining →'],
  [coaching({ goalType: 'lose', rateKgPerWeek: -0.5 }, { standing: 'arrived', weeklyChangeKg: 0 }), '— maintaining →'],
  [coaching({ goalType: 'gain', rateKgPerWeek: 0.25 }), '↑ 0.25 kg/wk'],
])('says what the coach works on', (given, line) => expect(coachLine(given)).toBe(line));

// Of 40.25 g in all, 30.25 is 75.2% and 10 is 24.8%. The third meal has no protein and gets no
// row.
it('tells which meals brought a nutrient', () => {
  const meals = [meal('a', '1', { proteinG: 10 }), meal('b', '2', { proteinG: 30.25 }), meal('c', '3')];
  const { rows, total } = breakdown(meals, 'protein_g');
  expect(rows.map(({ name, share, part }) => [name, share, part.toFixed(2)])).toEqual([
    ['2', 75, '1.00'],
    ['1', 25, '0.33'],
  ]);
  expect([writeAmount(total, 'g'), writeAmount(12, 'g'), writeAmount(0.5, 'mg')]).toEqual(['40.3g', '12g', '1mg']);
});

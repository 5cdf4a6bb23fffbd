/*
 * Follows the coach's form both ways: from saved coaching to what is shown, and from what was
 * typed to the request or to a message about what is wrong. The last tests tap through the days of
 * the week plan and compare forms by their serialized text.
 */
import { normalizeCoaching } from '../coachRecords';
import { formOf, formProblem, openingForm, serializeForm, setupOf, weekOf, type CoachForm } from './form';
import { cycleDay, weekText } from './week';

const told = (goal: object) => formOf(normalizeCoaching({ goal }));

// A rate matches a pace when they differ by less than 0.05, whatever its sign: -0.74 finds 0.75 in
// row 2, while -0.9 is 0.15 away and gets the middle row.
test.each([
  ['lose', -0.5, 1],
  ['lose', -0.74, 2],
  ['gain', 0.12, 0],
  // No such pace.
  ['lose', -0.9, 1],
  ['maintain', 0, 1],
  ['', null, 1],
])('finds the pace of somebody who wants to %s by %s kg a week', (goalType, rateKgPerWeek, rateIdx) =>
  expect(told({ goalType, rateKgPerWeek }).rateIdx).toBe(rateIdx),
);

// Losing turns the rate negative. Index 7 lies past the last pace for gaining, so that one, 0.4,
// is used; maintaining has no paces and asks for 0.
test.each<[Partial<CoachForm>, object]>([
  [
    { goalType: 'lose', rateIdx: 2, targetWeight: ' 72,5 ' },
    { rate_kg_per_week: -0.75, target_weight_kg: 72.5 },
  ],
  [
    { goalType: 'gain', rateIdx: 0, targetWeight: '' },
    { rate_kg_per_week: 0.1, target_weight_kg: null },
  ],
  [
    { goalType: 'gain', rateIdx: 7, targetWeight: '80' },
    { rate_kg_per_week: 0.4, target_weight_kg: 80 },
  ],
  [
    { goalType: 'maintain', targetWeight: '80' },
    { rate_kg_per_week: 0, target_weight_kg: 80 },
  ],
])('asks for %j', (chosen, request) =>
  expect(setupOf({ ...openingForm, goalType: 'lose', ...chosen } as Parameters<typeof setupOf>[0])).toMatchObject(
    request,
  ),
);

// An empty field and a typed 0 both fall back to 550, because the value is taken with `||`.
test.each([
  ['800', 800],
  ['1,200', 1200],
  ['', 550],
  ['0', 550],
])('takes "%s" on a fast day for %i kcal', (fastCals, calories) =>
  expect(weekOf({ ...openingForm, fastCals }).fast_day_calories).toBe(calories),
);

const days = (mode: 'fast' | 'light', count: number) =>
  Object.fromEntries(Array.from({ length: count }, (_, day) => [day, { mode }]));

// The first problem found wins: target weight, then fast-day calories, then the week's rhythm.
// Maintaining accepts even an unreadable target, since it has no paces and returns before the text
// is read. The figures for the rhythm fit a week of 7 × 2,400 = 16,800 kcal: four fast days of 550
// leave 14,600 for three days, about 4,867 each, but at 1,200 only 4,000.
test.each<[Partial<CoachForm>, RegExp | '']>([
  [{ goalType: 'lose', targetWeight: '78' }, /below/],
  [{ goalType: 'gain', targetWeight: '70' }, /above/],
  [{ goalType: 'lose', targetWeight: '70,5' }, ''],
  [{ goalType: 'lose', targetWeight: '40' }, /^For your height, a healthy weight begins at 57.4 kg/],
  [{ goalType: 'lose', targetWeight: '7.5.1' }, /Enter a number/],
  [{ goalType: 'maintain', targetWeight: '7.5.1' }, ''],
  [{ goalType: 'lose', fastCals: '1500' }, /^Fast-day calories: Enter at most 1,200 kcal/],
  [{ weekPlan: days('fast', 3) }, ''],
  [{ weekPlan: days('fast', 4) }, /^Each of your 3 normal days would have 4,/],
  [{ weekPlan: days('fast', 4), fastCals: '1200' }, ''],
  [{ weekPlan: days('fast', 6) }, /^Your one normal day would have 1\d,\d00 kcal, far more than you usually eat/],
  [{ weekPlan: days('light', 7) }, /^No normal day/],
  // Told before, and passed since.
  [{ goalType: 'lose', targetWeight: '76' }, ''],
])('says to somebody of 75 kg what is wrong with %j', (typed, problem) => {
  const before = { ...openingForm, goalType: 'lose', targetWeight: '76' } as const;
  const said = formProblem({ ...openingForm, ...typed }, before, { weightKg: 75, heightCm: 176, burn: 2400 });
  // An empty string needs an exact comparison, as `toMatch('')` would accept any message.
  if (problem) expect(said).toMatch(problem);
  else expect(said).toBe('');
});

test('three taps on a day change nothing, in whatever order the days stand', () => {
  const form = told({ goalType: 'lose', weekdayPlan: { 5: { mode: 'fast' }, 0: { mode: 'light' } } });
  let weekPlan = cycleDay(form.weekPlan, '2');
  expect(weekText(weekPlan)).toBe('1 fast day · 2 light days');
  expect(serializeForm({ ...form, weekPlan })).not.toBe(serializeForm(form));
  weekPlan = cycleDay(cycleDay(weekPlan, '2'), '2');
  // Equal only if the third tap leaves no entry for the day, since a leftover one would show in
  // the text.
  expect(serializeForm({ ...form, weekPlan })).toBe(serializeForm(form));
});

test('a day that was set elsewhere becomes a normal one', () =>
  expect(cycleDay({ 3: { mode: 'training' }, 4: { mode: 'custom', calories: 1800 } }, '3')).toEqual({
    4: { mode: 'custom', calories: 1800 },
  }));

/** @jest-environment node */
import { addDays, dayOf, now, weekdayOf } from '../../clock';
import { testService, type TestService } from '../../testService';
import { nutritionGoals } from './goals';

let service: TestService;
let ask: Awaited<ReturnType<TestService['askAs']>>;
// Each test gets a service of its own, as they change goals, weights and the profile. They act as
// coach, whose rows are found further down under person 3.
beforeEach(async () => {
  service = await testService();
  ask = await service.askAs('coach');
});
afterEach(() => service.stop());

const today = dayOf(now());
/**
 * The tests spread their changes over this. Losing 0.5 kg a week means 0.5 * 7700 / 7 = 550 kcal a
 * day less than is burned.
 */
const SETUP = {
  goal_type: 'lose',
  target_weight_kg: 80,
  rate_kg_per_week: -0.5,
  check_in_interval_days: 7,
  diet_style: 'balanced',
  protein_level: 'high',
};

/** Three weeks of 2000 kcal a day, at a weight that stays. */
async function logThreeWeeks() {
  // Runs from 21 days ago to yesterday. Today stays empty, since the estimate leaves out what was
  // eaten today anyway.
  for (let age = 21; age > 0; age--) {
    const date = addDays(today, -age);
    const meal = { date, meal_type: 'lunch', name: 'Stew', calories: 2000, protein_g: 120 };
    await ask('POST /api/nutrition/meals/', meal);
    await ask('POST /api/nutrition/weight/', { date, weight_kg: 88 });
  }
}

test('the coach sets targets, and moves them at a check-in, once a day', async () => {
  const setup = await ask('POST /api/nutrition/coaching/setup/', SETUP);
  // Nothing has been logged yet, so the confidence is 0 and `tdee` is just what the formula says.
  expect(setup.body).toMatchObject({
    tdee: expect.any(Number),
    tdeeConfidence: 0,
    goal: { coachingEnabled: true, goalType: 'lose', rateKgPerWeek: -0.5, lastCheckIn: today, fastDayCalories: 550 },
  });
  const { goal, tdee } = setup.body;
  // Targets are rounded to tens, so they may be off by 5: a burn of 2604 gives 2054, which becomes
  // 2050.
  expect(Math.abs(goal.calories - (tdee - 550))).toBeLessThanOrEqual(5);
  // Each is a whole number of grams.
  expect(Math.abs(4 * (goal.proteinG + goal.carbsG) + 9 * goal.fatG - goal.calories)).toBeLessThan(9);

  await logThreeWeeks();
  const checkIn = async () => (await ask('POST /api/nutrition/coaching/check-in/')).body;
  // The setup counted as today's check-in, so three weeks of new data don't move the targets yet.
  expect((await checkIn()).goal).toEqual(goal);

  // As if it had been a week.
  const [row] = service.data.table(nutritionGoals).filter((one) => one.personId === 3);
  // Seven days is the interval chosen in `SETUP`, so the next check-in is due. The pace is set to
  // begin before the three logged weeks.
  service.data
    .table(nutritionGoals)
    .update(row!.id, { lastCheckIn: addDays(today, -7), pacedSince: addDays(today, -35) });
  const moved = await checkIn();
  // Eating 2000 kcal at a steady weight means burning about 2000. That pulls the estimate down
  // from the formula, and the target with it.
  expect(moved.goal.calories).toBeLessThan(goal.calories - 100);
  expect(moved.goal.lastCheckIn).toBe(today);
  // The check-in just made is today's, so another one, or merely looking, gives the same answer.
  expect(await checkIn()).toEqual(moved);
  expect((await ask('GET /api/nutrition/coaching/')).body).toEqual(moved);

  // The review covers the seven days before today, all of them logged. The weight hasn't moved, so
  // there is no day on which the target would be reached.
  expect((await ask('GET /api/nutrition/coaching/review/')).body).toMatchObject({
    daysLogged: 7,
    avgCalories: 2000,
    weeklyChangeKg: 0,
    projectedDate: null,
    onPace: false,
  });
  await ask('POST /api/nutrition/coaching/disable/');
  // Disabling keeps the targets as they were and only turns the coaching off; after that a
  // check-in is a conflict.
  expect((await ask('GET /api/nutrition/goals/')).body).toEqual({ ...moved.goal, coachingEnabled: false });
  expect((await ask('POST /api/nutrition/coaching/check-in/')).status).toBe(409);
});

test('nobody loses weight towards more, unless they have got past their target', async () => {
  const setUp = (changes: object) => ask('POST /api/nutrition/coaching/setup/', { ...SETUP, ...changes });
  // Coach weighs less than 95 and more than 80 here, so losing towards 95 and gaining towards 80
  // are both refused.
  expect(await setUp({ target_weight_kg: 95 })).toMatchObject({ status: 400, body: { detail: expect.any(String) } });
  expect((await setUp({ goal_type: 'gain', rate_kg_per_week: 0.25 })).status).toBe(400);
  expect((await setUp({})).status).toBe(200);
  // At 79 they are past the target of 80. Losing towards it would now point upwards, yet changing
  // only the diet has to work still.
  await ask('POST /api/nutrition/weight/', { weight_kg: 79 });
  expect((await setUp({ diet_style: 'keto' })).status).toBe(200);
});

test('nobody is led below a healthy weight', async () => {
  const setUp = (changes: object) => ask('POST /api/nutrition/coaching/setup/', { ...SETUP, ...changes });
  // The limit depends on the height, so it is fixed here to make the 57.4 kg in the message
  // certain.
  await ask('PATCH /api/me/', { heightCm: 176 });
  const refused = await setUp({ target_weight_kg: 40 });
  expect([refused.status, refused.body.detail]).toEqual([
    400,
    expect.stringMatching(/healthy weight begins at 57.4 kg/),
  ]);
  const { goal, tdee } = (await setUp({ target_weight_kg: null })).body;
  // A missing target doesn't stop the loss: the pace alone takes about 550 off.
  expect(goal.calories).toBeLessThan(tdee - 400);

  // Who goes on beyond it is held there.
  const [row] = service.data.table(nutritionGoals).having('personId', 3);
  service.data.table(nutritionGoals).update(row!.id, { lastCheckIn: addDays(today, -7) });
  // Just below 57.4 kg. `adjustTargets` then turns losing into maintaining at a rate of 0, so the
  // calories are the burn itself, rounded to tens.
  await ask('POST /api/nutrition/weight/', { weight_kg: 57.2 });
  const held = (await ask('POST /api/nutrition/coaching/check-in/')).body;
  expect(held.goal).toMatchObject({ goalType: 'maintain', rateKgPerWeek: 0 });
  expect(Math.abs(held.goal.calories - held.tdee)).toBeLessThanOrEqual(5);
  expect((await setUp({ target_weight_kg: null })).status).toBe(400);
  await ask('PATCH /api/me/', { fitnessGoal: 'lose_fat', weightKg: 57 });
  // Recalculating from the profile must not get round this: even with `lose_fat` nothing like the
  // 550 may come off.
  expect((await ask('POST /api/nutrition/goals/recalculate/')).body.calories).toBeGreaterThan(held.tdee - 100);
});

test('days that are over keep the target that they had', async () => {
  const wants = (calories: number) => ask('POST /api/nutrition/goals/', { calories, protein_g: 120 });
  await wants(2000);
  await logThreeWeeks();
  // Two changes on one day: the days before must keep 2000, not the 1500 that stood only for a
  // moment in between.
  for (const calories of [1500, 1400]) await wants(calories);
  expect((await ask('GET /api/nutrition/coaching/review/')).body).toMatchObject({ daysLogged: 7, onTargetDays: 7 });
  const targetOn = async (date: string) =>
    (await ask(`GET /api/nutrition/meals/summary/?date=${date}`)).body.dayTarget?.calories;
  // Yesterday still carries the old target, while today has none of its own and goes by the
  // current goal.
  expect(await Promise.all([addDays(today, -1), today].map(targetOn))).toEqual([2000, undefined]);
});

test('fast days that somebody has given up were fast days all the same', async () => {
  const fasts = [0, 2, 4];
  const plan = Object.fromEntries(fasts.map((weekday) => [weekday, { mode: 'fast' }]));
  await ask('POST /api/nutrition/goals/', { calories: 2000, weekday_plan: plan });
  for (let age = 28; age > 0; age--) {
    const date = addDays(today, -age);
    // A fast day's 500 is less than half of the usual 2800, so `wholeDays` would drop it as half
    // written down if it weren't known as a fast. The average would then rise from about 1800 to
    // 2800, and the burn with it.
    const calories = fasts.includes(weekdayOf(date)) ? 500 : 2800;
    await ask('POST /api/nutrition/meals/', { date, meal_type: 'lunch', name: 'Stew', calories });
    await ask('POST /api/nutrition/weight/', { date, weight_kg: 88 });
  }
  const { body: before } = await ask('GET /api/nutrition/coaching/');
  await ask('POST /api/nutrition/goals/', { weekday_plan: {} });
  // Exactly the same number, because each past day is judged by the plan that held on it.
  expect((await ask('GET /api/nutrition/coaching/')).body.tdee).toBe(before.tdee);
});

test('another target is a way that begins where somebody stands', async () => {
  const setUp = async (changes: object) =>
    (await ask('POST /api/nutrition/coaching/setup/', { ...SETUP, ...changes })).body.goal.startWeightKg;
  await ask('POST /api/nutrition/weight/', { weight_kg: 90 });
  expect(await setUp({})).toBe(90);
  await ask('POST /api/nutrition/weight/', { weight_kg: 85 });
  // Another pace is still the same way, so it keeps its start at 90. Only the new target below
  // begins at the 85 of now.
  expect(await setUp({ rate_kg_per_week: -0.25 })).toBe(90);
  expect(await setUp({ target_weight_kg: 78 })).toBe(85);
});

test('without a body there is nothing to calculate', async () => {
  // Without a height the formula gives nothing, and with nothing logged there is no estimate to
  // take its place.
  await ask('PATCH /api/me/', { heightCm: null });
  const { body, status } = await ask('POST /api/nutrition/coaching/setup/', SETUP);
  expect([status, body.detail]).toEqual([400, 'Add your weight and height to your profile first.']);
  expect((await ask('POST /api/nutrition/goals/recalculate/')).body.error).toMatch(/weight and height/);
  // The refused setup must not have left a goal behind.
  expect((await ask('GET /api/nutrition/goals/')).body).toEqual([]);
});

test('a coach is shown nothing until the client says so', async () => {
  const path = '/api/coaching/sharing/nutrition/';
  // Coach has no coach, so there is nobody to share with, and trying to is a conflict. Ana has
  // one, but sharing stays off until she turns it on herself.
  expect((await ask(`GET ${path}`)).body).toEqual({ hasCoach: false, share: false });
  expect((await ask(`POST ${path}`, { share: true })).status).toBe(409);
  const ana = await service.askAs('ana');
  expect((await ana(`GET ${path}`)).body).toEqual({ hasCoach: true, share: false });
  await ana(`POST ${path}`, { share: true });
  expect((await ana(`GET ${path}`)).body).toEqual({ hasCoach: true, share: true });
});

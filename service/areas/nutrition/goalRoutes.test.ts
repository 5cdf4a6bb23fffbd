/** @jest-environment node */
import { testService, type TestService } from '../../testService';

/**
 * Both tests share one service, so the second starts from the goal that the first one left for the
 * coach.
 */
let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const GOALS = '/api/nutrition/goals/';

test('targets come from the profile; a style divides them anew, and what is typed stays', async () => {
  const ask = await service.askAs('coach');
  await ask('PATCH /api/me/', { weight_kg: 90, fitness_goal: 'lose_fat' });
  const { body: calculated } = await ask(`POST ${GOALS}recalculate/`);
  // 162 g of protein is 1.8 g for each of the 90 kg.
  expect(calculated).toMatchObject({ proteinG: 162, dietStyle: 'balanced', fastDayCalories: 550, weekdayPlan: {} });
  await ask('PATCH /api/me/', { fitness_goal: 'maintain' });
  // Were 90 kg light for this person, losing fat would already have been calculated as
  // maintaining, and the difference would be 0 instead of 400.
  expect((await ask(`POST ${GOALS}recalculate/`)).body.calories).toBe(calculated.calories + 400);

  // Without a style or a protein level in the request nothing is divided, so even 0 g of carbs
  // stays as typed.
  await ask(`POST ${GOALS}`, { calories: 2000, protein_g: 100, carbs_g: 0, fat_g: 0, fiber_goal_g: 30 });
  const typed = (await ask(`GET ${GOALS}`)).body;
  expect(typed).toMatchObject({ calories: 2000, proteinG: 100, carbsG: 0, fiberGoalG: 30 });
  // Only the style is sent: the 2000 kcal and the fibre goal stay, while protein goes from the
  // typed 100 g back to 162 g.
  const { body: keto } = await ask(`POST ${GOALS}`, { diet_style: 'keto' });
  expect(keto).toMatchObject({ calories: 2000, proteinG: 162, carbsG: 30, fiberGoalG: 30 });
  expect((await ask(`GET ${GOALS}`)).body).toEqual(keto);
});

test('the week has its own days', async () => {
  const ask = await service.askAs('coach');
  // Weekday 0 is Monday, here 2027-03-01. The week keeps its sum of 7 × 2200 = 15400: less 550 for
  // the fast day and 1650 for the light one, 13200 remain, which is 2640 for each of the other
  // five days.
  await ask(`POST ${GOALS}`, { calories: 2200, weekday_plan: { 0: { mode: 'fast' }, 2: { mode: 'light' } } });
  const targetOn = async (date: string) => (await ask(`GET /api/nutrition/meals/summary/?date=${date}`)).body.dayTarget;
  expect(await targetOn('2027-03-01')).toMatchObject({ calories: 550, mode: 'fast', label: 'Fast day' });
  expect(await targetOn('2027-03-02')).toMatchObject({ calories: 2640, mode: 'normal', label: '' });
  expect(await targetOn('2027-03-03')).toMatchObject({ calories: 1650, mode: 'light' });
  expect((await ask(`POST ${GOALS}`, { weekday_plan: { 1: { mode: 'feast' } } })).status).toBe(400);
});

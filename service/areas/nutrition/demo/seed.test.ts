/** @jest-environment node */
import { addDays, dayOf, now } from '../../../clock';
import { testService, type TestService } from '../../../testService';

/**
 * All tests share one service and its data. Ben's check-in changes his goal, so a test that runs
 * after it sees the new targets.
 */
let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const today = dayOf(now());
const asking = async (username: string) => {
  const ask = await service.askAs(username);
  return async (path: string) => (await ask(`GET /api/nutrition/${path}`)).body;
};

test('Ana has months of meals with gaps, and a full vault', async () => {
  const get = await asking('ana');
  const { results } = await get('meals/history/?days=180');
  // 180 days reach back further than the diary does, so the first result is the first day that was
  // seeded.
  expect(results[0].date).toBe(addDays(today, -122));
  // 122 days and today make 123. The week away and the lost day leave about 115, and a few more
  // are forgotten.
  expect(results.length).toBeGreaterThan(90);
  expect(results.length).toBeLessThan(120);
  // An array has to match in length too, so a third meal today would fail here.
  expect(await get(`meals/?date=${today}`)).toMatchObject([
    { time: '07:20', mealType: 'breakfast', name: 'Oats with skyr and blueberries' },
    { time: '12:45', mealType: 'lunch', name: 'Chicken, rice and greens' },
  ]);
  expect(await get('slots/')).toContainEqual(expect.objectContaining({ name: 'Before the run' }));
  // At least one recent food has to be a weighed one, with notes such as "155g".
  expect((await get('foods/recent/')).results).toContainEqual(
    expect.objectContaining({ notes: expect.stringMatching(/^\d+g$/) }),
  );
  for (const shelf of ['saved-meals/', 'templates/', 'recipes/']) expect((await get(shelf)).length).toBeGreaterThan(2);
});

test('Ben is due for a check-in, which moves his targets', async () => {
  const { goal, tdeeConfidence, weeklyChangeKg } = await (await asking('ben'))('coaching/');
  expect(goal).toMatchObject({ coachingEnabled: true, goalType: 'gain', lastCheckIn: addDays(today, -8) });
  expect(tdeeConfidence).toBeGreaterThan(0.5);
  expect(weeklyChangeKg).toBeGreaterThan(0.1);
  // His last check-in was eight days ago, so this one adjusts the targets instead of only reading
  // them.
  const { body } = await (await service.askAs('ben'))('POST /api/nutrition/coaching/check-in/');
  expect(body.goal.calories).not.toBe(goal.calories);
});

test('the coach counts no calories', async () => {
  const get = await asking('coach');
  expect(await get('goals/')).toEqual([]);
  expect(await get('meals/history/?days=365')).toEqual({ results: [] });
});

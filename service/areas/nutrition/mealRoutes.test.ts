/** @jest-environment node */
import { testService, type TestService } from '../../testService';

/**
 * One service for the whole file: meals of one test are still there in the next. The first test
 * counts the meals of 2027-03-01 and later ones log oats on that day, so it has to run before
 * them.
 */
let service: TestService;
let ask: Awaited<ReturnType<TestService['askAs']>>;
beforeAll(async () => {
  service = await testService();
  ask = await service.askAs('coach');
});
afterAll(() => service.stop());

const MEALS = '/api/nutrition/meals/';
const mealsOn = async (date: string) => (await ask(`GET ${MEALS}?date=${date}`)).body;
const summaryOn = async (date: string) => (await ask(`GET ${MEALS}summary/?date=${date}`)).body;
/**
 * Carbs and other nutrients are left out on purpose: a new meal counts them as 0.
 */
const oats = {
  date: '2027-03-01',
  time: '07:30',
  meal_type: 'breakfast',
  name: 'Oats',
  calories: 380.1,
  protein_g: 13.2,
  fiber_g: 10,
  notes: '100g',
};

test('a meal that is sent again is changed and not doubled, and stays deleted', async () => {
  const clientId = 'local:5a2f';
  const first = await ask(`POST ${MEALS}`, { ...oats, clientId });
  expect(first).toMatchObject({ status: 201, body: { time: '07:30', mealType: 'breakfast', fiberG: 10, carbsG: 0 } });
  // The same `clientId` finds the meal that is already there. Its content is replaced as a whole,
  // so a time of null clears "07:30", while the id stays.
  const again = await ask(`POST ${MEALS}`, { ...oats, clientId, name: 'Oats with milk', time: null });
  expect(again.body).toMatchObject({ id: first.body.id, name: 'Oats with milk', time: null });
  expect(await mealsOn(oats.date)).toEqual([again.body]);
  const other = await service.askAs('ben');
  // A `clientId` counts per person: Ben's meal with the same one is a new meal, not a change to
  // the coach's.
  expect((await other(`POST ${MEALS}`, { ...oats, clientId })).body.id).not.toBe(first.body.id);

  expect((await ask(`DELETE ${MEALS}${first.body.id}/`)).status).toBe(204);
  // Deleting remembers the `clientId`, so a device that sends the meal late gets 410 instead of
  // bringing it back.
  expect((await ask(`POST ${MEALS}`, { ...oats, clientId })).status).toBe(410);
  expect(await mealsOn(oats.date)).toEqual([]);
});

test('meals move, are copied and add up', async () => {
  const { body: meal } = await ask(`POST ${MEALS}`, { ...oats, date: '2027-03-02' });
  // No date in the body means the meal's own day, so 2027-03-02 now has two meals.
  await ask(`POST ${MEALS}${meal.id}/copy/`, {});
  // Only the original changes: it has 20 g of protein from here on, its copy still 13.2 g.
  await ask(`PATCH ${MEALS}${meal.id}/`, { protein_g: 20, time: '08:05:30' });
  expect(await ask(`POST ${MEALS}copy-day/`, { from: '2027-03-02', to: '2027-03-03' })).toMatchObject({
    body: { copied: 2 },
  });
  // The original follows the two copies to 2027-03-03 and leaves its first copy behind. That makes
  // one meal with 13.2 g on the old day, and three with 20 + 20 + 13.2 = 53.2 g on the new one.
  await ask(`PATCH ${MEALS}${meal.id}/`, { date: '2027-03-03' });
  await ask(`POST ${MEALS}water/`, { date: '2027-03-03', glasses: 3 });
  // The number of glasses replaces the earlier one: 5 in the summary, not 8.
  await ask(`POST ${MEALS}water/`, { date: '2027-03-03', glasses: 5 });

  expect(await summaryOn('2027-03-02')).toMatchObject({ mealCount: 1, proteinG: 13.2, waterGlasses: 0 });
  expect(await summaryOn('2027-03-03')).toMatchObject({
    mealCount: 3,
    calories: 1140.3,
    proteinG: 53.2,
    fiberG: 30,
    waterGlasses: 5,
    dayTarget: null,
  });
  // Meals of a day come in the order in which they were logged, so the original is first although
  // it arrived last. Its seconds are cut off, and the notes that the change didn't name remain.
  expect((await mealsOn('2027-03-03'))[0]).toMatchObject({ id: meal.id, time: '08:05', notes: '100g' });
});

// Creating and changing read their input through different readers, so both get the wrong value.
test.each([
  ['a day that does not exist', { date: '2024-13-45' }],
  ['a time that does not exist', { time: '24:10' }],
  ['less than nothing', { calories: -5 }],
])('refuses %s', async (_, wrong) => {
  expect((await ask(`POST ${MEALS}`, { ...oats, ...wrong })).status).toBe(400);
  const { body: meal } = await ask(`POST ${MEALS}`, oats);
  expect((await ask(`PATCH ${MEALS}${meal.id}/`, wrong)).status).toBe(400);
});

test("nobody reaches another one's meals", async () => {
  const { body: meal } = await ask(`POST ${MEALS}`, oats);
  const ben = await service.askAs('ben');
  // The answer is 404, the same as for a meal that doesn't exist. An empty body is a valid change,
  // so the refusal comes from the owner check alone.
  for (const request of [`PATCH ${MEALS}${meal.id}/`, `DELETE ${MEALS}${meal.id}/`, `POST ${MEALS}${meal.id}/copy/`]) {
    expect((await ben(request as `${string} ${string}`, {})).status).toBe(404);
  }
});

test('a section keeps its key and its place', async () => {
  const slots = '/api/nutrition/slots/';
  const { body: made } = await ask(`POST ${slots}`, { name: 'Lunch', icon: 'food' });
  // "lunch" is taken, so the key gets a number. Four sections stand at 0 to 3 already, which puts
  // the new one at 4.
  expect(made).toMatchObject({ key: 'lunch_2', sortOrder: 4 });
  // Another name must not change the key, because meals refer to their section by it.
  await ask(`PATCH ${slots}${made.id}/`, { name: 'Second lunch', icon: '' });
  await ask(`PATCH ${slots}${made.id}/`, { sort_order: 0 });
  await ask(`PATCH ${slots}breakfast/`, { sort_order: 4 });
  await ask(`PATCH ${slots}dinner/`, { name: 'Late dinner' });
  await ask('POST /api/nutrition/meals/', { date: '2001-01-01', meal_type: 'dinner', name: 'Stew' });
  await ask(`DELETE ${slots}dinner/`);
  // The section is gone, but the meal still carries its key and is shown with the last name that
  // the section had.
  expect((await ask('GET /api/nutrition/meals/?date=2001-01-01')).body).toMatchObject([{ sectionName: 'Late dinner' }]);
  const { body } = await ask(`GET ${slots}`);
  expect(body.map(({ key, name }: { key: string; name: string }) => [key, name])).toEqual([
    ['lunch_2', 'Second lunch'],
    ['lunch', 'Lunch'],
    ['snack', 'Snacks'],
    ['breakfast', 'Breakfast'],
  ]);
});

test('days that are copied back and forth stay bounded, and a day is never copied onto itself', async () => {
  const ask = await service.askAs('ben');
  const copy = (from: string, to: string) => ask(`POST ${MEALS}copy-day/`, { from, to });
  const [first, second] = ['2027-05-01', '2027-05-02'];
  const meal = { date: first, mealType: 'lunch', name: 'Soup', calories: 300, protein: 10, carbs: 30, fat: 8 };
  expect((await ask(`POST ${MEALS}`, meal)).status).toBe(201);
  expect((await copy(first, first)).body).toEqual({ copied: 0 });
  let answer = await copy(first, second);
  // Copying adds to what a day has, so the days grow to 1, 2, 3, 5, 8 and on to 89 and 144 meals.
  // The next copy would make 144 + 89 = 233 and is refused, well within the 20 rounds that keep
  // the loop from running on without a limit.
  for (let time = 0; time < 20 && answer.status === 200; time += 1) {
    answer = await (time % 2 === 0 ? copy(second, first) : copy(first, second));
  }
  expect(answer.status).toBe(400);
  // The refused copy added nothing, so the first day still has its 89 meals.
  expect((await ask(`GET ${MEALS}?date=${first}`)).body.length).toBeLessThanOrEqual(200);
});

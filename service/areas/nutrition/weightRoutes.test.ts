/** @jest-environment node */
import { addDays, dayOf, now } from '../../clock';
import { testService, type TestService } from '../../testService';
import { weightTrend } from './trend';

let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const today = dayOf(now());
const yesterday = addDays(today, -1);

// The second import replaces yesterday's 88.1 with 88.4 and the third puts 88.1 back, as measured
// values may replace each other. Today's 87.2 was typed, so the third import leaves it alone
// although it brings 88.
test('there is one weigh-in a day, and a scale does not undo what was typed', async () => {
  const coach = await service.askAs('coach');
  const weights = [
    { date: yesterday, weight_kg: 88.1 },
    { date: today, weight_kg: 88 },
  ];
  await coach('POST /api/nutrition/weight/import/', { weights });
  await coach('POST /api/nutrition/weight/import/', { weights: [{ date: yesterday, weight_kg: 88.4 }] });
  const typed = await coach('POST /api/nutrition/weight/', { weight_kg: 87.2 });
  expect(typed).toMatchObject({ status: 201, body: { id: expect.any(String), date: today, weightKg: 87.2 } });
  await coach('POST /api/nutrition/weight/import/', { weights });

  const { body } = await coach('GET /api/nutrition/weight/?days=90');
  expect(body).toMatchObject([typed.body, { date: yesterday, weightKg: 88.1 }]);
  // A period of one day is today alone, so yesterday's row drops out.
  expect((await coach('GET /api/nutrition/weight/?days=1')).body).toHaveLength(1);
});

// In turn: a weight below the minimum of 20, a date that no calendar has, a day still to come, and
// no weight at all.
test.each([[{ weight_kg: 0 }], [{ weight_kg: 88, date: '2026-02-30' }], [{ weight_kg: 88, date: '2999-01-01' }], [{}]])(
  'refuses %j',
  async (body) => {
    const coach = await service.askAs('coach');
    expect((await coach('POST /api/nutrition/weight/', body)).status).toBe(400);
  },
);

// The cases pin down both windows. 81 and 80 three days apart average to 80.5, while a value seven
// days old no longer counts towards the trend. A weekly change needs more than a few days and a
// recent weigh-in: with the latest one 15 days old it is null. The 99 from 28 days ago must not
// bend the -0.5.
test.each<[string, [daysAgo: number, kg: number][], object | null]>([
  ['nothing', [], null],
  ['a single morning', [[0, 80]], { trendWeightKg: 80, weeklyChangeKg: null }],
  [
    'a diet that nobody has looked at for weeks',
    [[36, 81.5], [29, 81], [22, 80.5], [15, 80]], // prettier-ignore
    { trendWeightKg: 80, weeklyChangeKg: null },
  ],
  ['a few days of water', [[3, 81], [0, 80]], { trendWeightKg: 80.5, weeklyChangeKg: null }], // prettier-ignore
  [
    'half a kilogram less each week, and another life before',
    [[28, 99], [21, 81.5], [14, 81], [7, 80.5], [0, 80]], // prettier-ignore
    { trendWeightKg: 80, weeklyChangeKg: -0.5 },
  ],
])('the trend of %s', (_, weights, expected) => {
  // Ages count back from a fixed day, so the result does not depend on when the test runs.
  const rows = weights.map(([age, weightKg]) => ({ date: addDays('2027-03-10', -age), weightKg }));
  expect(weightTrend(rows, '2027-03-10')).toEqual(expected);
});

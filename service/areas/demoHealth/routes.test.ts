/** @jest-environment node */
import { addDays, dayOf, now } from '../../clock';
import { testService, type TestService } from '../../testService';
import { people } from '../people/records';
import { nightsOf } from '../wellness/records';
import { syncWatches } from './demo';
import { phoneRecords } from './healthConnect';
import { watchOf } from './records';

/**
 * One service runs for all tests here, so grants and weights that one test stores are still there
 * for the next.
 */
let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const today = dayOf(now());
const phone = 'GET /api/demo/health-connect/';
const permissions = 'POST /api/demo/health-connect/permissions/';
const access = (recordType: string) => ({ accessType: 'read', recordType });

test('a phone tells only what the app may read', async () => {
  const ana = await service.askAs('ana');
  // This look has to come before the first grant, because grants only add up and the route has no
  // way to take one back.
  expect((await ana(phone)).body).toEqual({ sdkStatus: 3, granted: [], records: {} });

  const granted = [access('SleepSession')];
  expect((await ana(permissions, { permissions: granted })).body).toEqual({ granted });
  const month = (await ana(phone)).body;
  expect(Object.keys(month.records)).toEqual(['SleepSession']);
  const oldest = (records: { startTime: string }[]) => records[0]!.startTime.slice(0, 10);
  // Without the history type the route cuts at 30 times 24 hours before now, so a bound of 31 days
  // leaves some room. Days written as year, month, day compare correctly as strings.
  expect(oldest(month.records.SleepSession) >= addDays(today, -31)).toBe(true);

  // No body means all eleven types. SleepSession was granted above and isn't counted twice.
  expect((await ana(permissions)).body.granted).toHaveLength(11);
  expect(oldest((await ana(phone)).body.records.SleepSession) <= addDays(today, -90)).toBe(true);
  expect((await (await service.askAs('ben'))(phone)).body.granted).toEqual([]);
  expect((await ana(permissions, { permissions: [access('Passwords')] })).status).toBe(400);
});

test('a scale knows whoever connects it, and nobody before that', async () => {
  const email = { email: 'wearer@kavel.example', acceptedTerms: true, acceptedPrivacy: true };
  const { flowToken } = (await service.ask('POST /api/auth/signup/email/start/', email)).body;
  const account = { flowToken, username: 'wearer', password: 'kavel-demo' };
  const wearer = service.askWith((await service.ask('POST /api/auth/signup/email/complete/', account)).body.access);
  expect((await wearer(phone)).body).toEqual({ sdkStatus: 3, granted: [], records: {} });
  // Said in the questions, which come after the first look at the phone.
  await wearer('PATCH /api/me/', { weightKg: 95 });
  // Connecting creates the watch, with its first day 40 days back and the weight known at this
  // moment.
  await wearer(permissions);
  const weights: { weight: { inKilograms: number } }[] = (await wearer(phone)).body.records.Weight;
  // weightOn skips about a quarter of the mornings, so 40 days give around 30 weights, far more
  // than this asks for.
  expect(weights.length).toBeGreaterThan(10);
  for (const { weight } of weights) expect(Math.abs(weight.inKilograms - 95)).toBeLessThan(1);
});

test('its records grow with the days, and stay what they were', () => {
  const { data } = service;
  const watch = watchOf(data, data.table(people).get(1)!)!;
  // Called directly, not through the route, so neither the grants nor the current time cut
  // anything off.
  const [before, later] = [7, 14].map((days) => phoneRecords(watch, addDays(today, days)));
  for (const [type, records] of Object.entries(before!).filter(([name]) => name !== 'Steps')) {
    expect(later![type]!.length).toBeGreaterThan(records.length);
    // The shorter list must be the exact beginning of the longer one: chanceOn seeds by person,
    // kind and days since the first night, not by the day of the look.
    expect(later![type]!.slice(0, records.length)).toEqual(records);
  }
  expect(later!.ExerciseSession).toContainEqual(
    expect.objectContaining({ exerciseType: 56, exerciseRoute: { type: 'DATA', route: expect.any(Array) } }),
  );
});

test('the account has the nights that a phone has brought since the last start', () => {
  const { data } = service;
  // A function, so that the second look reads the table again after the sync.
  const days = () => nightsOf(data, 2).map(({ date }) => date);
  expect(days()).toEqual([-4, -3, -2, -1, 0].map((age) => addDays(today, age)));
  // Two days on, just the nights after the last stored one are added: 5 + 2 = 7.
  syncWatches(data, addDays(today, 2));
  expect(days()).toHaveLength(7);
});

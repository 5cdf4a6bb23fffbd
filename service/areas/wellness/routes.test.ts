/** @jest-environment node */
import { addDays, dayOf, now } from '../../clock';
import { testService, type TestService } from '../../testService';

/**
 * Derived from the test service, so that it follows any change to what asking returns.
 */
type Ask = Awaited<ReturnType<TestService['askAs']>>;
let service: TestService;
let ana: Ask;
beforeEach(async () => {
  service = await testService();
  ana = await service.askAs('ana');
});
afterEach(() => service.stop());

/**
 * Worked out once, so the dates sent and the dates expected agree within a test.
 */
const today = dayOf(now());
const bad = { hrv_rmssd_ms: 34, resting_hr: 63, sleep_minutes: 250 };
/**
 * Age 0 is today, so a count of 7 covers today and the six days before it.
 */
const lastNights = (count: number) =>
  Array.from({ length: count }, (_, age) => ({ date: addDays(today, -age), ...bad }));
const plan = async () => (await ana('GET /api/running/plan/')).body.week;

test('a night that comes again replaces what it measured, and takes nothing away', async () => {
  const before = (await ana('GET /api/wellness/readiness/')).body.score;
  await ana('POST /api/wellness/import/', { days: [{ date: today, ...bad }] });
  // The nulls must leave 34 and 250 as they were, while the pulse goes from 63 to 62.
  const partly = { date: today, hrv_rmssd_ms: null, resting_hr: 62, sleep_minutes: null };
  expect((await ana('POST /api/wellness/import/', { days: [partly] })).status).toBe(200);

  // There is a score entry for each day asked, but a day entry only where a night is stored, so 30
  // of both means no night is missing.
  const { days, scores } = (await ana('GET /api/wellness/history/?days=30')).body;
  expect([days.length, scores.length]).toEqual([30, 30]);
  expect(days.at(-1)).toEqual({ date: today, hrvRmssdMs: 34, restingHr: 62, sleepMinutes: 250 });
  expect(scores.at(-1)).toEqual({ date: today, score: (await ana('GET /api/wellness/readiness/')).body.score });
  expect(scores.at(-1).score).toBeLessThan(before);
});

// In turn: a day in the future, text for a number, one entry more than the 200 allowed, and no
// list at all.
test.each([
  [{ days: [{ date: addDays(today, 3), ...bad }] }],
  [{ days: [{ date: today, resting_hr: 'low' }] }],
  [{ days: Array.from({ length: 201 }, () => ({ date: today })) }],
  [{}],
])('refuses %j', async (body) => {
  expect(await ana('POST /api/wellness/import/', body)).toMatchObject({
    status: 400,
    body: { detail: expect.any(String) },
  });
});

test('a week of low scores holds the running plan back, unless the runner said no', async () => {
  const usual = await plan();
  expect(usual).toMatchObject({ readiness: { band: 'green' }, weeklyReview: { reason: 'growth' } });

  await ana('POST /api/wellness/import/', { days: lastNights(7) });
  const held = await plan();
  expect(held).toMatchObject({ readiness: { band: 'red' }, weeklyReview: { reason: 'readiness' } });
  expect(held.targetKm).toBeLessThan(usual.targetKm);

  // The bad nights stay stored; just the runner's consent changes, and the target returns to what
  // it was.
  await ana('PATCH /api/me/', { readinessModulation: false });
  expect(await plan()).toMatchObject({ targetKm: usual.targetKm, weeklyReview: { reason: 'growth' } });
});

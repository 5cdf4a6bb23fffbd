/** @jest-environment node */
import { addDays, dayOf, now } from '../../clock';
import { testService, type TestService } from '../../testService';
import { trainedWorkouts, freezesOf } from './activity';

let service: TestService;
beforeEach(async () => {
  service = await testService();
});
afterEach(() => service.stop());

const today = dayOf(now());
/**
 * Gives back a function, so that a test can fetch the summary afresh before and after a step.
 */
const summaryOf = (ask: Awaited<ReturnType<TestService['askAs']>>) => async () =>
  (await ask(`GET /api/home/summary/?date=${today}`)).body;

test('Ana finds her day on Home', async () => {
  const summary = await summaryOf(await service.askAs('ana'))();
  expect(summary).toMatchObject({
    activityStreak: { freezesRemaining: 2, repairDate: expect.any(String) },
    readiness: { band: 'green', limiter: 'sleep', runningNote: expect.stringMatching(/\w/) },
    running: { race: { raceLabel: 'Harbour 10K', targetTimeS: 2970 } },
    lifting: { lastSessionDate: expect.stringMatching(/^[A-Z][a-z]{2} \d+(, \d{4})?$/) },
    weight: { trendWeightKg: expect.any(Number), weeklyChangeKg: expect.any(Number) },
    nutrition: { todayCalories: expect.any(Number), streak: { currentDays: expect.any(Number) } },
  });
  expect(summary.running.race.predictedTimeS).toBeLessThan(2970);
  // Oldest first: index 0 is 13 days ago, and index 13 is today.
  expect(summary.heatmap.map(({ date }: { date: string }) => date)).toEqual(
    Array.from({ length: 14 }, (_, index) => addDays(today, index - 13)),
  );
});

test('Ben is on day 5 of 7, and the coach has no watch', async () => {
  const { components, score } = (await summaryOf(await service.askAs('ben'))()).readiness;
  // While a part of the readiness is still being built up, its score is null inside the service,
  // and the answer has no such key.
  expect(score).toBeUndefined();
  expect(components.hrv).toMatchObject({ reason: expect.stringMatching(/^building/), daysHave: 5, daysNeed: 7 });
  const coach = (await summaryOf(await service.askAs('coach'))()).readiness;
  // The whole block is searched as text, so the word may not turn up in any of its parts.
  expect(JSON.stringify(coach)).not.toContain('building');
});

test('a workout carries the streak on', async () => {
  const coach = await service.askAs('coach');
  const streak = async () => (await summaryOf(coach)()).activityStreak.currentDays;
  // A weigh-in yesterday makes sure that the streak reaches up to yesterday, so a workout today
  // adds exactly one day.
  await coach('POST /api/nutrition/weight/', { weight_kg: 88, date: addDays(today, -1) });
  const before = await streak();
  // Borrows the workout of a session that the coach, person 3, has already done. The default only
  // keeps the destructuring from failing on an empty list.
  const [{ workoutId } = { workoutId: '' }] = trainedWorkouts(service.data, 3);
  await coach('POST /api/workout-sessions/', { workoutId, date: today });
  // A session that was started but not completed leaves the streak as it was; completing one for
  // the same day adds the day.
  expect(await streak()).toBe(before);
  await coach('POST /api/workout-sessions/', { workoutId, date: today, complete: true });
  expect(await streak()).toBe(before + 1);
});

test('lifting shows from the first set on', async () => {
  // A new account has no sets of its own, so the test decides when the first one appears. Signing
  // up takes two steps, joined by the `flowToken`.
  const email = { email: 'noor@example.com', acceptedTerms: true, acceptedPrivacy: true };
  const { flowToken } = (await service.ask('POST /api/auth/signup/email/start/', email)).body;
  const account = { flowToken, username: 'noor', password: 'a long password' };
  const newcomer = service.askWith((await service.ask('POST /api/auth/signup/email/complete/', account)).body.access);
  const { id: workoutId } = (await newcomer('POST /api/workouts/', { title: 'Legs' })).body;
  // Replaces the exercises of the same workout and then completes a session `sets` days ago:
  // `finish(0)` falls on today, `finish(3)` three days earlier, so the two don't share a date.
  const finish = async (sets: number) => {
    const exercises = [{ exercise_id: 1, order: 0, sets, reps: 8, weight_kg: 0, rest_sec: 60 }];
    await newcomer(`PUT /api/workouts/${workoutId}/exercises/`, exercises);
    await newcomer('POST /api/workout-sessions/', { workoutId, date: addDays(today, -sets), complete: true });
    return (await summaryOf(newcomer)()).lifting;
  };
  // The session is complete, but without a set there is no exercise to count, so the block is left
  // out.
  expect(await finish(0)).toBeUndefined();
  expect(await finish(3)).toMatchObject({ exerciseCount: 1 });
});

test('a freeze repairs a day once, however often it is asked for', async () => {
  const ana = await service.askAs('ana');
  const summary = summaryOf(ana);
  const { currentDays, repairDate: date } = (await summary()).activityStreak;
  const repair = () => ana('POST /api/streak/freeze/', { kind: 'activity', date });
  // All three requests are under way at once. One spends a freeze, and the others find the day
  // repaired and succeed without spending.
  for (const { status } of await Promise.all([repair(), repair(), repair()])) expect(status).toBe(200);
  const after = (await summary()).activityStreak;
  expect(after.freezesRemaining).toBe(1);
  // The repaired day alone would add one. More than that shows that the earlier stretch was joined
  // on.
  expect(after.currentDays).toBeGreaterThan(currentDays + 1);

  // A day 60 days back is too old to be offered, so it is refused although a freeze remains, and
  // no second row is stored.
  const other = { kind: 'activity', date: addDays(today, -60) };
  expect(await ana('POST /api/streak/freeze/', other)).toMatchObject({ status: 409 });
  expect(freezesOf(service.data, 1)).toHaveLength(1);
});

/** @jest-environment node */
import { itIs, testService, type TestService } from '../../testService';
import { addDays, dayOf, mondayOf, now } from '../../clock';
import type { RaceEvent } from './plan/raceEvents';

let service: TestService;
let names = 0;
beforeAll(async () => {
  // Each test goes through days, or begins in the night before its own.
  service = await testService({ accessTokenSeconds: 100 * 86_400 });
});
afterEach(() => void jest.useRealTimers());
afterAll(() => service.stop());

/** The plan begins last week, since runs can't be logged ahead. */
const MONDAY = mondayOf(addDays(dayOf(now()), -7));

/** Somebody new, with what they can ask and a way to log a run. Each request is made on the day that it names. */
async function newRunner() {
  const username = `runner${(names += 1)}`;
  const email = { email: `${username}@example.com`, acceptedTerms: true, acceptedPrivacy: true };
  const { flowToken } = (await service.ask('POST /api/auth/signup/email/start/', email)).body;
  const account = { flowToken, username, password: 'a long password' };
  const { access } = (await service.ask('POST /api/auth/signup/email/complete/', account)).body;
  const send = service.askWith(access);
  const ask: typeof send = (request, body) => {
    const { client_date: day = /date=(.*)/.exec(request)?.[1] } = (body ?? {}) as { client_date?: string };
    if (day) itIs(day);
    return send(request, body);
  };
  const log = (date: string, km: number, minutes: number, run_type = 'easy') => {
    itIs(date);
    return ask('POST /api/running/runs/', { date, distance_m: km * 1000, duration_s: minutes * 60, run_type });
  };
  return { ask, log };
}

const client_date = MONDAY;
const RACE = {
  goal_type: 'race',
  race_distance_m: 10_000,
  race_date: addDays(MONDAY, 41),
  target_time_s: 3000,
  seed_k5_s: 1450,
  current_injuries: [],
  past_injuries: ['knee'],
  available_days: [0, 2, 3, 6],
  include_strength: true,
  runs_per_week: 4,
  progression: 'steady',
  client_date,
};

test('a plan is made, and a run ticks its session', async () => {
  const { ask, log } = await newRunner();
  expect((await ask('GET /api/running/plan/')).body).toEqual({ goal: null, week: null, canUndo: false });

  const { body: plan, status } = await ask('POST /api/running/plan/setup/', RACE);
  expect(status).toBe(200);
  expect(plan).toMatchObject({
    goal: { goalType: 'race', raceLabel: '10K', raceDate: RACE.race_date, pastInjuries: ['knee'], enabled: true },
    week: { weekStart: MONDAY, weeksToRace: 5, est5KS: 1450, completionPct: 0, weeklyReview: null, raceResult: null },
    canUndo: false,
  });
  const [first, second] = plan.week.schedule;
  expect(first).toMatchObject({ day: MONDAY, runType: 'easy', completed: false, due: true, skipped: false });

  await log(MONDAY, first.distanceKm, first.distanceKm * 6);
  await log(second.day, second.distanceKm / 2, 20, second.runType);
  const thursday = addDays(MONDAY, 4);
  const ran = (await ask(`GET /api/running/plan/?date=${thursday}`)).body.week;
  expect(ran.schedule).toMatchObject([
    { completed: true, partial: false, due: false, actual: { distanceKm: first.distanceKm, paceSPerKm: 360 } },
    { completed: false, partial: true, due: false, skipped: false },
    { completed: false, due: true, skipped: true, actual: null },
    { runType: 'long', due: false, skipped: false },
  ]);
  expect(ran.targetKm).toBe(plan.week.targetKm);
  expect(ran.lastWeekKm).toBe(0);

  // Another device may still be in yesterday.
  expect((await ask(`GET /api/running/plan/?date=${addDays(MONDAY, -1)}`)).body.week.weekStart).toBe(MONDAY);
  // The week after, the plan has read what was run.
  const review = (await ask(`GET /api/running/plan/?date=${addDays(MONDAY, 7)}`)).body.week.weeklyReview;
  expect(review).toMatchObject({ lastWeekSessionsDone: 2, lastWeekSessionsPlanned: 4, reason: expect.any(String) });
});

test('whoever begins on a Sunday is in week 1 from the next day on', async () => {
  const { ask } = await newRunner();
  const sunday = addDays(MONDAY, 6);
  const beginner = { ...RACE, goal_type: 'beginner', race_distance_m: null, race_date: null, available_days: [] };
  const { week } = (await ask('POST /api/running/plan/setup/', { ...beginner, client_date: sunday })).body;
  expect(week).toMatchObject({ weekStart: addDays(MONDAY, 7), beginnerWeek: 1 });
  const { weeks } = (await ask(`GET /api/running/plan/outlook/?date=${sunday}`)).body;
  expect(weeks[0]).toMatchObject({ index: 0, weekStart: week.weekStart, current: true });
});

test('a session is made easy and put back, and a strength day becomes one workout', async () => {
  const { ask } = await newRunner();
  const { schedule, strengthDays } = (await ask('POST /api/running/plan/setup/', RACE)).body.week;
  const long = schedule.at(-1);
  const swap = async () =>
    (await ask('POST /api/running/plan/not-100/', { day: long.day, client_date })).body.week.schedule.at(-1);
  const easy = await swap();
  expect(easy).toMatchObject({ runType: 'easy', swapped: true });
  expect(easy.distanceKm).toBeLessThan(long.distanceKm);
  expect(await swap()).toEqual(long);

  const [{ day, title, exercises }] = strengthDays;
  const add = () => ask('POST /api/running/plan/strength-workout/', { day, client_date });
  const { workoutId } = (await add()).body;
  expect((await add()).body.workoutId).toBe(workoutId);
  expect((await ask('GET /api/workouts/')).body.results).toMatchObject([{ id: workoutId, title }]);
  expect((await ask(`GET /api/workouts/${workoutId}/`)).body.exercises).toMatchObject(
    exercises.map(({ name, reps, sets }: (typeof exercises)[number]) => ({ sets, reps, exercise: { name } })),
  );
});

test('only another A-race changes the plan, and undo brings the former one back', async () => {
  const { ask } = await newRunner();
  const { events } = (await ask(`GET /api/running/plan/events/?country=Switzerland`)).body;
  const first = events.find((event: RaceEvent) => event.distancesM.length > 1);
  const second = events.find((event: RaceEvent) => event.date > first.date && event.distancesM.includes(21_097));
  const today = dayOf(now());
  const goal = { ...RACE, race_distance_m: first.distancesM[0], race_date: first.date, client_date: today };
  const { body: plan } = await ask('POST /api/running/plan/setup/', goal);

  const add = (event: RaceEvent, distance_m?: number) =>
    ask('POST /api/running/plan/races/', { event_id: event.id, distance_m, client_date: today });
  expect((await add(first)).status).toBe(400);
  for (const race of [first, first]) expect((await add(race, race.distancesM[0])).status).toBe(201);
  await add(second, 21_097);
  const races = async () => (await ask('GET /api/running/plan/races/')).body.races;
  expect(await races()).toMatchObject([
    { name: first.name, isPrimary: true },
    { name: second.name, isPrimary: false, predictedTimeS: expect.any(Number) },
  ]);
  const planNow = async () => (await ask('GET /api/running/plan/')).body;
  expect((await planNow()).week).toEqual(plan.week);

  const [, { id }] = await races();
  expect((await ask('POST /api/running/plan/races/primary/', { id, client_date: today })).status).toBe(204);
  expect((await races()).map((race: { isPrimary: boolean }) => race.isPrimary)).toEqual([false, true]);
  expect(await planNow()).toMatchObject({
    goal: { raceLabel: second.name, raceDistanceM: 21_097, targetTimeS: null, availableDays: RACE.available_days },
    canUndo: true,
  });
  const { weeks } = (await ask('GET /api/running/plan/outlook/')).body;
  expect(weeks.at(-2)).toMatchObject({ phase: 'race week', longRunKm: 21.1 });

  expect((await ask('POST /api/running/plan/undo/')).body).toEqual({
    ...plan,
    goal: { ...plan.goal, raceLabel: first.name },
  });
  expect((await ask('POST /api/running/plan/undo/')).body).toEqual({ detail: 'Nothing to undo.' });
  const [{ id: removed }] = await races();
  await ask('POST /api/running/plan/races/remove/', { id: removed, client_date: today });
  // The plan still leads there.
  expect(await races()).toMatchObject([{ name: second.name, isPrimary: false }]);
  expect((await planNow()).goal).toMatchObject({ raceDate: first.date });
});

test('a plan that is turned off keeps its goal, and what a form leaves out stays', async () => {
  const { ask } = await newRunner();
  await ask('POST /api/running/plan/setup/', RACE);
  const off = (await ask('POST /api/running/plan/disable/', { client_date })).body;
  expect(off).toMatchObject({ goal: { enabled: false, raceDate: RACE.race_date }, week: null, canUndo: true });
  expect((await ask('POST /api/running/plan/check-in/', { client_date })).status).toBe(404);

  const short = { goal_type: 'fitness', runs_per_week: null, include_strength: false, client_date };
  const { goal, week } = (await ask('POST /api/running/plan/setup/', short)).body;
  expect(goal).toMatchObject({ enabled: true, raceDate: null, availableDays: [0, 2, 3, 6], pastInjuries: ['knee'] });
  expect(week).toMatchObject({ weeksToRace: null, est5KS: 1450, strengthDays: [] });
  const checkedIn = (await ask('POST /api/running/plan/check-in/', { client_date })).body;
  expect(checkedIn.goal.lastCheckIn).toBe(MONDAY);
});

test('a race that was run shows its result, then easy days, and stays when the next goal comes', async () => {
  const { ask, log } = await newRunner();
  const race_date = addDays(MONDAY, 2);
  await ask('POST /api/running/plan/setup/', { ...RACE, race_date });
  await log(race_date, 10.05, 51, 'race');
  const thursday = addDays(MONDAY, 3);
  const { week } = (await ask(`GET /api/running/plan/?date=${thursday}`)).body;
  expect(week).toMatchObject({
    weeksToRace: null,
    raceResult: { distanceKm: 10, timeS: 3060, targetTimeS: 3000, deltaS: 60, recoveryDaysLeft: 5 },
  });
  const after = week.schedule.filter(({ day }: { day: string }) => day > race_date);
  expect(after.map(({ runType }: { runType: string }) => runType)).toEqual(after.map(() => 'easy'));

  await ask('POST /api/running/plan/setup/', { goal_type: 'fitness', client_date: thursday });
  expect((await ask(`GET /api/running/plan/races/?date=${thursday}`)).body).toMatchObject({
    races: [],
    pastRaces: [{ name: '10K', date: race_date, actualTimeS: 3060, predictedTimeS: expect.any(Number) }],
  });
});

test('paces that are too easy can be sped up, and are not asked about again', async () => {
  const { ask, log } = await newRunner();
  const begin = addDays(MONDAY, -21);
  await ask('POST /api/running/plan/setup/', { ...RACE, seed_k5_s: 1800, target_time_s: null, client_date: begin });
  for (let date = begin; date < MONDAY; date = addDays(date, 7)) {
    const { schedule } = (await ask(`GET /api/running/plan/?date=${date}`)).body.week;
    for (const { day, distanceKm, paceLoSPerKm } of schedule) {
      await log(day, distanceKm, (distanceKm * (paceLoSPerKm - 25)) / 60);
    }
  }
  const { week } = (await ask(`GET /api/running/plan/?date=${MONDAY}`)).body;
  expect(week.paceInsight).toMatchObject({ status: 'ahead' });
  const answer = () => ask('POST /api/running/plan/pace-insight/', { accept: true, client_date });
  const faster = (await answer()).body.week;
  expect(faster).toMatchObject({ paceInsight: null, paceAdjustSPerKm: week.paceInsight.suggestedAdjustSPerKm });
  expect(faster.schedule[0].paceLoSPerKm).toBe(week.schedule[0].paceLoSPerKm + faster.paceAdjustSPerKm);
  expect((await answer()).body.week).toEqual(faster);
});

test('previews offer three ways and store nothing', async () => {
  const { ask } = await newRunner();
  const { variants } = (await ask('POST /api/running/plan/preview/', RACE)).body;
  expect(variants).toHaveLength(3);
  expect(variants.filter(({ recommended }: { recommended: boolean }) => recommended)).toHaveLength(1);
  for (const { peakKm, weeklyKm } of variants) expect(Math.max(...weeklyKm)).toBe(peakKm);
  expect((await ask('GET /api/running/plan/')).body.goal).toBeNull();
});

test.each([
  ['no goal', { goal_type: undefined }, 'Choose what you train for.'],
  ['no distance', { race_distance_m: null }, 'Choose your race distance.'],
  ['an unknown distance', { race_distance_m: 15_000 }, 'Choose your race distance.'],
  ['no day', { race_date: null }, 'Choose your race day.'],
  ['a day that is over', { race_date: MONDAY }, 'Your race day must lie ahead.'],
  ['a day that does not exist', { race_date: '2030-02-30' }, expect.stringContaining('raceDate')],
  ['a single day to run', { available_days: [2] }, 'Pick at least 2 days.'],
  ['an eighth weekday', { available_days: [2, 7] }, expect.stringContaining('availableDays')],
  ['an unknown injury', { current_injuries: ['ego'] }, expect.stringContaining('currentInjuries')],
])('a plan with %s is refused', async (_, wrong, detail) => {
  const { ask } = await newRunner();
  expect(await ask('POST /api/running/plan/setup/', { ...RACE, ...wrong })).toMatchObject({
    status: 400,
    body: { detail },
  });
  expect((await ask('GET /api/running/plan/')).body.goal).toBeNull();
});

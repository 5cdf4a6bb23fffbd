/** @jest-environment node */
import { testService, type TestService } from '../../testService';
import { addDays, dayOf, mondayOf, now } from '../../clock';

let service: TestService;
let names = 0;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

/** The plan begins last week, since runs can't be logged ahead. */
const MONDAY = mondayOf(addDays(dayOf(now()), -7));

/** Somebody new, with what they can ask and a way to log a run. */
async function newRunner() {
  const username = `runner${(names += 1)}`;
  const email = { email: `${username}@example.com`, acceptedTerms: true, acceptedPrivacy: true };
  const { flowToken } = (await service.ask('POST /api/auth/signup/email/start/', email)).body;
  const account = { flowToken, username, password: 'a long password' };
  const { access } = (await service.ask('POST /api/auth/signup/email/complete/', account)).body;
  const ask = service.askWith(access);
  const log = (date: string, km: number, minutes: number, run_type = 'easy') =>
    ask('POST /api/running/runs/', { date, distance_m: km * 1000, duration_s: minutes * 60, run_type });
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

test('a plan is made, run, changed and brought back', async () => {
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
});

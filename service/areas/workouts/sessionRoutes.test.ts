/** @jest-environment node */
import { dayOf, now } from '../../clock';
import { exercises } from '../exercises/records';
import { testService, type TestService } from '../../testService';

type Ask = Awaited<ReturnType<TestService['askAs']>>;

let service: TestService;
let ana: Ask;
let coach: Ask;
let squat: string;
// The service and both accounts are shared by all tests in the order they stand here, so what a
// test changes on an account, such as the rest, is still there for the next.
beforeAll(async () => {
  service = await testService();
  [ana, coach] = [await service.askAs('ana'), await service.askAs('coach')];
  squat = service.data.table(exercises).find((one) => one.name === 'Back Squat')!.id;
});
afterAll(() => service.stop());

/** A new workout of Ana's: squats, 3 × 10 × 40 kg, and as a second exercise squats that nothing is planned for. */
async function newWorkout() {
  const { id: workoutId } = (await ana('POST /api/workouts/', { title: 'Squats' })).body;
  const path = `/api/workouts/${workoutId}/` as const;
  // A rest of 0 stands for none set, which is why the summaries further down show another number.
  const list = [{ exercise_id: squat, sets: 3, reps: 10, weight_kg: 40, rest_sec: 0 }, { exercise_id: squat }];
  const [first, second] = (await ana(`PUT ${path}exercises/`, list)).body.exercises;
  // Opens today's session, so each test starts with a day that already exists.
  const { sessionId } = (await ana('POST /api/workout-sessions/', { workoutId })).body;
  // Changes one exercise for the day only. `body` is spread last, so a test can still send
  // `saveAsDefault: true`.
  const change = (item: { id: string }, body: object) =>
    ana(`PUT /api/workout-sessions/${sessionId}/exercise-items/${item.id}/`, { saveAsDefault: false, ...body });
  return { workoutId, path, first, second, sessionId, change };
}

/** The sets of one exercise in a session: "10x40 10x40", with a mark behind those that are done. */
const setsOf = ({ body }: Awaited<ReturnType<Ask>>, { id }: { id: string }): string =>
  body.effectiveSets
    .filter((set: { workoutExerciseId: string }) => set.workoutExerciseId === id)
    .map((set: Record<string, unknown>) => `${set.reps}x${set.weightKg}${set.isCompleted ? '!' : ''}`)
    .join(' ');

test('a day starts with what the workout plans, under one id', async () => {
  const { workoutId, first, second, sessionId } = await newWorkout();
  // Asking a second time on the same day has to find the session that `newWorkout` opened, not
  // make another.
  const answer = await ana('POST /api/workout-sessions/', { workoutId });
  expect(answer.body).toMatchObject({ sessionId, workoutId, date: dayOf(now()) });
  expect([setsOf(answer, first), setsOf(answer, second)]).toEqual(['10x40 10x40 10x40', '']);
  expect(answer.body.effectiveSets[0]).toEqual({
    id: expect.any(String),
    workoutExerciseId: first.id,
    setNumber: 1,
    reps: 10,
    weightKg: 40,
    isCompleted: false,
    completedAt: null,
  });
  // Three sets of 10 at 40 kg are 30 reps and 1200 kg. Rests lie between the sets, so there are
  // two of them: 2 × 75 = 150. Without sets there is no rest to add up and no common value, hence
  // 0 and null for the second exercise.
  expect(answer.body.exerciseSummaries).toMatchObject({
    [first.id]: {
      workoutExerciseId: first.id,
      setCount: 3,
      completedSetCount: 0,
      defaultReps: 10,
      defaultWeightKg: 40,
      restSec: 75,
      totalReps: 30,
      totalVolumeKg: 1200,
      totalRestSec: 150,
      commonReps: 10,
      commonWeightKg: 40,
    },
    [second.id]: { setCount: 0, totalRestSec: 0, commonReps: null, commonWeightKg: null },
  });
});

test("a change stays with the day, unless it becomes the workout's", async () => {
  const { path, first, second, change } = await newWorkout();
  // The workout plans three sets; the fourth exists for this day only and repeats the one before
  // it.
  expect(setsOf(await change(first, { setCount: 4 }), first)).toBe('10x40 10x40 10x40 10x40');
  // A weight for the exercise goes to all of its open sets, the added one included.
  expect(setsOf(await change(first, { weightKg: 42.5 }), first)).toBe('10x42.5 10x42.5 10x42.5 10x42.5');
  expect((await ana(`GET ${path}`)).body.exercises[0]).toMatchObject({ sets: 3, weight_kg: 40 });

  // Only the value that is sent becomes the workout's. It takes the 8 reps, while the fourth set
  // and the 42.5 kg remain the day's own.
  expect(setsOf(await change(first, { reps: 8, saveAsDefault: true }), first)).toBe('8x42.5 8x42.5 8x42.5 8x42.5');
  expect((await ana(`GET ${path}`)).body.exercises[0]).toMatchObject({
    sets: 3,
    reps: 8,
    weight_kg: 40,
    template_sets: [1, 2, 3].map((set_number) => ({ set_number, reps: 8, weight_kg: 40 })),
  });

  // A value for an exercise that has no sets yet isn't lost.
  expect(setsOf(await change(second, { weightKg: 30 }), second)).toBe('0x30');
  // The set that the weight brought into being takes the reps too, so there is still one and not
  // two.
  expect(setsOf(await change(second, { reps: 12 }), second)).toBe('12x30');
  // The second set repeats the first with both values.
  expect(setsOf(await change(second, { setCount: 2 }), second)).toBe('12x30 12x30');
});

test('sets that are planned anew count for today as well', async () => {
  const { workoutId, path, first, change } = await newWorkout();
  const today = async () => setsOf(await ana('POST /api/workout-sessions/', { workoutId }), first);
  // Gives the day weights that differ from the workout's 40, so the answers below show which of
  // the two a set came from.
  await change(first, { weightKg: 50 });
  const plan = (set: number) =>
    ana(`PUT ${path}exercise-items/${first.id}/template-sets/${set}/`, { reps: 8, weight_kg: 60 });
  await plan(1);
  // Only the set that was planned anew changes; its neighbours keep the 50 kg of the day.
  expect(await today()).toBe('8x60 10x50 10x50');
  await ana(`PATCH ${path}exercise-items/${first.id}/`, { sets: 4 });
  // The new fourth set repeats the day's third, with 50 kg, and not the workout's with 40.
  expect(await today()).toBe('8x60 10x50 10x50 10x50');
  const done = { workoutId, workoutExerciseId: first.id, date: dayOf(now()), reps: 9, weightKg: 50, isCompleted: true };
  // From here on set 2 is done, with 9 reps.
  await ana('POST /api/workout-session-sets/', { ...done, setNumber: 2 });
  await plan(2);
  await ana(`PATCH ${path}exercise-items/${first.id}/`, { sets: 1 });
  // Neither the new plan for set 2 nor the cut to one set touches it, because it is done. Sets 3
  // and 4 were open and are gone.
  expect(await today()).toBe('8x60 9x50!');
});

test('a set that was planned before today got a number of its own may arrive after it', async () => {
  const { workoutId, path, first, change } = await newWorkout();
  // The day now has two sets, while the workout still plans three.
  await change(first, { setCount: 2 });
  await ana(`PUT ${path}exercise-items/${first.id}/template-sets/4/`, { reps: 8, weight_kg: 60 });
  expect(setsOf(await ana('POST /api/workout-sessions/', { workoutId }), first)).toBe('10x40 10x40');
});

test('more sets than the workout plans stay with the day, also when the last one is opened again', async () => {
  const { workoutId, first, change } = await newWorkout();
  // Five sets are the day's own number here. That is what keeps set 5 once it is open again, since
  // the workout itself plans three.
  await change(first, { setCount: 5 });
  const log = (isCompleted: boolean) =>
    ana('POST /api/workout-session-sets/', {
      ...{ workoutId, workoutExerciseId: first.id, setNumber: 5, date: dayOf(now()) },
      ...{ reps: 10, weightKg: 40, isCompleted },
    });
  // Done and then opened again: the set loses its mark but keeps its place and its values.
  await log(true);
  expect(setsOf(await log(false), first)).toBe('10x40 10x40 10x40 10x40 10x40');
});

test('a rest is the rest everywhere, and leaves the sets to follow the workout', async () => {
  const { path, first, second, change } = await newWorkout();
  const { body } = await change(first, { restSec: 95 });
  // The change names the first exercise, yet the second shows the new rest as well, and so does
  // the account.
  expect([body.exerciseSummaries[first.id].restSec, body.exerciseSummaries[second.id].restSec]).toEqual([95, 95]);
  expect((await ana('GET /api/me/')).body.defaultWorkoutRestSec).toBe(95);
  await ana(`PATCH ${path}exercise-items/${first.id}/`, { sets: 1 });
  // One set is left because the day follows the workout's new number. The call also puts the rest
  // of the shared account back to 75 for the tests that come after.
  expect(setsOf(await change(first, { restSec: 75 }), first)).toBe('10x40');
});

test('a workout is completed once a day, however often and late the phone says so', async () => {
  const { workoutId, path, first, sessionId, change } = await newWorkout();
  const complete = (date: string) => ana('POST /api/workout-sessions/', { workoutId, date, complete: true });
  const today = dayOf(now());
  // Completing marks all three planned sets as done.
  const { body } = await complete(today);
  // The added exercise has no sets planned, so completing again has nothing to add for it.
  await ana(`POST ${path}add_exercises/`, { exerciseIds: [squat] });
  const repeated = await complete(today);
  // The same day gives the same session, and the sets are equal down to their `completedAt`: a
  // repeat doesn't move the time at which they were done.
  expect(repeated.body.sessionId).toBe(sessionId);
  expect(repeated.body.effectiveSets).toEqual(body.effectiveSets);
  expect(setsOf(repeated, first)).toBe('10x40! 10x40! 10x40!');

  // What was done stays what it was, whatever is planned from now on.
  await ana(`PATCH ${path}exercise-items/${first.id}/`, { sets: 1 });
  // Although the workout is cut to one set, the three done ones stay. The day's new number of 4
  // adds just one open set, which repeats the third.
  expect(setsOf(await change(first, { setCount: 4 }), first)).toBe('10x40! 10x40! 10x40! 10x40');
  await ana(`PUT ${path}exercise-items/${first.id}/template-sets/4/`, { reps: 12, weight_kg: 45 });
  // The fourth set is still open, so it takes the new plan, unlike the three before it.
  expect(setsOf(await ana('POST /api/workout-sessions/', { workoutId }), first)).toBe('10x40! 10x40! 10x40! 12x45');

  const late = await complete('2026-03-05');
  expect(late.body).toMatchObject({ date: '2026-03-05' });
  // Another date is another session, even when the phone reports it late.
  expect(late.body.sessionId).not.toBe(sessionId);
  // A date in the right form that the calendar doesn't have is refused.
  expect((await complete('2026-02-30')).status).toBe(400);
});

test('a single set is logged under its number, and again without harm', async () => {
  const { workoutId, first } = await newWorkout();
  const set = { workoutId, workoutExerciseId: first.id, date: dayOf(now()), reps: 9, weightKg: 41, isCompleted: true };
  // `changes` comes last, so one call can log the same set as not done.
  const log = (setNumber: number, changes = {}) =>
    ana('POST /api/workout-session-sets/', { ...set, setNumber, ...changes });
  const once = await log(2);
  // The logged set takes the values that were lifted, 9 and 41, in place of the planned ones. Its
  // neighbours stay open as planned.
  expect(setsOf(once, first)).toBe('10x40 9x41! 10x40');
  // The whole answer is compared, so a repeat may neither add a set nor give this one a new time.
  expect((await log(2)).body).toEqual(once.body);
  // Set 4 was neither planned nor logged. It is filled in as an open repeat of set 3, so the
  // numbers have no gap.
  expect(setsOf(await log(5), first)).toBe('10x40 9x41! 10x40 10x40 9x41!');
  // Opening a set again takes the mark away but not the values, and set 5 keeps its own mark.
  expect(setsOf(await log(2, { isCompleted: false }), first)).toBe('10x40 9x41 10x40 10x40 9x41!');
});

test('whoever is mentioned trains by a workout on their own, and only its owner changes its defaults', async () => {
  const { workoutId, path, first, sessionId, change } = await newWorkout();
  // Until Ana mentions them, the workout isn't in Coach's list, and it is answered as if it didn't
  // exist.
  expect((await coach('POST /api/workout-sessions/', { workoutId })).status).toBe(404);
  await ana(`PUT ${path}mentions/`, { usernames: ['coach'] });
  const { body } = await coach('POST /api/workout-sessions/', { workoutId });
  // Both train by the same workout on the same day, each in a session of their own.
  expect(body.sessionId).not.toBe(sessionId);

  const item = (id: string) => `PUT /api/workout-sessions/${id}/exercise-items/${first.id}/` as const;
  // Ana's session is closed to Coach, although they share the workout.
  expect((await coach(item(sessionId), { reps: 1 })).status).toBe(404);
  // This is Coach's own session, so it is found; what is refused is changing the defaults of Ana's
  // workout.
  expect((await coach(item(body.sessionId), { reps: 1, saveAsDefault: true })).status).toBe(403);
  expect(setsOf(await coach(item(body.sessionId), { reps: 6 }), first)).toBe('6x40 6x40 6x40');
  // Ana's sets are read through a change of the rest, which leaves them as they are. Coach's 6
  // reps don't show up in them.
  expect(setsOf(await change(first, { restSec: 75 }), first)).toBe('10x40 10x40 10x40');
});

test('the history shows what the viewer lifted in other workouts, the latest first', async () => {
  // The tests above have added workouts that come first in the list, so a large page is needed to
  // reach this one. The first match is the newest of that title.
  const [today] = (await ana('GET /api/workouts/?page_size=100')).body.results.filter(
    (one: { title: string }) => one.title === 'Push Day',
  );
  const [bench] = (await ana(`GET /api/workouts/${today.id}/`)).body.exercises;
  const history = async (query = '') =>
    (await ana(`GET /api/exercises/${bench.exercise_id}/history/?currentWorkoutId=${today.id}${query}`)).body.items;

  // Each number is the heaviest weight of one earlier workout, with the latest in front. The
  // current workout is named in the query and has no entry.
  expect((await history()).map((one: { maxWeightKg: number }) => one.maxWeightKg)).toEqual([35, 32.5, 30]);
  // The volume is (10 + 10 + 9) × 35 = 1015. The single `reps` is 10, which two of the three sets
  // have, and not the 9 of the last one.
  expect(await history('&limit=1')).toEqual([
    {
      workoutTitle: 'Push Day',
      workoutCreatedAt: expect.any(String),
      workoutUpdatedAt: expect.any(String),
      templateSets: [10, 10, 9].map((reps, index) => ({ setNumber: index + 1, reps, weightKg: 35 })),
      setCount: 3,
      maxWeightKg: 35,
      totalVolumeKg: 1015,
      sets: 3,
      reps: 10,
      weightKg: 35,
    },
  ]);
  const { body } = await ana('POST /api/workout-sessions/', { workoutId: today.id });
  // Here it is the last set of that workout that counts, so the reps are 9 where the history says
  // 10.
  expect(body.lastPerformanceByWorkoutExerciseId[bench.id]).toMatchObject({ reps: 9, weightKg: 35 });
});

test('the history tells of what was lifted, and not of what was only planned', async () => {
  const history = async () => (await ana(`GET /api/exercises/${squat}/history/?limit=2`)).body.items;
  // The squats may have a history already, so the plan is checked against what was there and not
  // against an empty list.
  const before = await history();
  const { workoutId, first, second, change } = await newWorkout();
  await change(first, { weightKg: 47.5 });
  // The 47.5 kg are only planned so far: no set is done, and the history stays as it was.
  expect(await history()).toEqual(before);
  // One set with zeros, so that completing the day has something to mark for the second exercise
  // too.
  await change(second, { setCount: 1 });
  await ana('POST /api/workout-sessions/', { workoutId, complete: true });
  // The same exercise stands twice in the workout and gets one entry for each place. The first
  // comes to 3 × 10 × 47.5 = 1425; the second counts as lifted although its weight is 0.
  expect(await history()).toMatchObject([
    { setCount: 3, maxWeightKg: 47.5, totalVolumeKg: 1425 },
    { setCount: 1, maxWeightKg: 0 },
  ]);
});

// The two steps can reach the service in either order, and both orders have to end the same: the
// set opened again and then cut, or cut while it is still done and opened after that.
test.each([
  ['before', true],
  ['after', false],
])('a done set that leaves the workout leaves the day too, opened %s it goes', async (_, isOpenedFirst) => {
  const { workoutId, path, first } = await newWorkout();
  // Set 3 is the last planned one, which is the set that a cut to two takes out.
  const log = (isCompleted: boolean) =>
    ana('POST /api/workout-session-sets/', {
      ...{ workoutId, workoutExerciseId: first.id, setNumber: 3, date: dayOf(now()) },
      ...{ reps: 10, weightKg: 40, isCompleted },
    });
  const takeOut = () => ana(`PATCH ${path}exercise-items/${first.id}/`, { sets: 2 });
  // The workouts that the day's list of sessions names. One without any done set isn't among them,
  // as the last check shows.
  const trained = async () =>
    (await ana(`GET /api/workout-sessions/?date=${dayOf(now())}`)).body.sessions.map(
      (session: { workoutId: string }) => session.workoutId,
    );

  await log(true);
  expect(await trained()).toContain(workoutId);
  if (isOpenedFirst) await log(false);
  await takeOut();
  // The cut left the set in place because it was done. Once it is open, nothing holds it: the
  // workout plans two, and the day never had a number of its own, unlike the day with five sets
  // above.
  if (!isOpenedFirst) await log(false);
  expect(setsOf(await ana('POST /api/workout-sessions/', { workoutId }), first)).toBe('10x40 10x40');
  // The only done set is gone, so the day no longer counts as trained, though its session can
  // still be opened.
  expect(await trained()).not.toContain(workoutId);
});

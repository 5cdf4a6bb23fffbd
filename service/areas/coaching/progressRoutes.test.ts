/** @jest-environment node */
import { addDays, dayOf, now, weekdayOf } from '../../clock';
import { testService, type TestService } from '../../testService';
import { keepWeighIns } from '../nutrition/records';
import { NEW_PERSON, people } from '../people/records';
import { workoutSessions } from '../workouts/sessions';

/**
 * One service runs for all tests here, so what a test adds is still there for the next. The first
 * two therefore work with a new person each.
 */
let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const today = dayOf(now());

test('records and history come from the sets that were done', async () => {
  // The new person takes over the stored hash of person 1, so the same password fits both.
  const { passwordHash } = service.data.table(people).get(1)!;
  const { id: personId } = service.data
    .table(people)
    .insert({ ...NEW_PERSON, username: 'beginner', email: '', passwordHash });
  // A set that isn't done has no moment of completion, and that alone keeps it out of records and
  // history.
  const set = (reps: number, weightKg: number, isDone = true) => ({
    setNumber: 1,
    reps,
    weightKg,
    completedAt: isDone ? now() : null,
  });
  // Each exercise is given as its id followed by its sets. The same id may occur twice in one
  // training, as it does below.
  const train = (date: string, coachId: number | null, exercises: [id: string, ...sets: ReturnType<typeof set>[]][]) =>
    service.data.table(workoutSessions).insert({
      personId,
      workoutId: 'gone',
      date,
      coachId,
      completedAt: null,
      exercises: exercises.map(([exerciseId, ...sets]) => ({ workoutExerciseId: '', exerciseId, sets })),
    });
  // Not in the order in which they were done.
  train(today, 3, [['1', set(3, 60), set(0, 80)]]);
  // The squats done here are 10 at 30, 10 at 45 and 1 at 58 kg: a volume of 300 + 450 + 58 = 808.
  // The best estimate is 45 × (1 + 10 / 30) = 60, above the single at 58, while the 100 kg don't
  // count because that set wasn't done. Exercise 3 has no set that was done, so it appears
  // nowhere.
  train('2026-01-05', null, [
    ['1', set(10, 30), set(10, 45), set(1, 100, false)],
    ['2', set(12, 0)],
    ['1', set(1, 58)],
    ['3', set(8, 20, false)],
  ]);
  // A training in which nothing was done adds no session and no point to the chart, however heavy
  // its sets.
  train('2026-01-07', null, [['1', set(5, 200, false)]]);

  const ask = await service.askAs('beginner');
  // Today's 3 at 60 kg give 60 × (1 + 3 / 30) = 66, the better estimate, and the set of 0
  // repetitions at 80 kg is ignored. The 10 repetitions come from the earlier training: each
  // record is sought on its own.
  expect((await ask('GET /api/coaching/progress/exercises/')).body).toEqual([
    {
      exerciseId: 1,
      exerciseName: 'Back Squat',
      muscleGroup: 'Legs',
      sessionCount: 2,
      lastSessionDate: today,
      prWeightKg: 60,
      pr1rm: 66,
      prReps: 10,
      isTimed: false,
    },
    expect.objectContaining({ exerciseName: 'Push-up', prWeightKg: 0, pr1rm: 0, prReps: 12 }),
  ]);
  // Both squat entries of the earlier training are one point with 3 sets, and the points run from
  // old to new although today's was stored first.
  expect((await ask('GET /api/coaching/progress/history/?exercise_id=1')).body).toMatchObject([
    { date: '2026-01-05', estimated1rm: 60, maxWeightKg: 58, totalVolumeKg: 808, setsCompleted: 3, bestReps: 10 },
    { date: today, estimated1rm: 66, maxWeightKg: 60, totalVolumeKg: 180, sourceType: 'session' },
  ]);
  // The home summary counts the same two exercises, squat and push-up.
  expect((await ask('GET /api/home/summary/')).body.lifting.exerciseCount).toBe(2);
});

test('long ago, the last weigh-in of each week says enough', async () => {
  const { passwordHash } = service.data.table(people).get(1)!;
  const about = { ...NEW_PERSON, username: 'steady', email: '', passwordHash };
  const { id } = service.data.table(people).insert(about);
  // The index is the number of days ago: days[0] is today and days[199] the earliest.
  const days = Array.from({ length: 200 }, (_, ago) => addDays(today, -ago));
  // A scale may send the latest first.
  keepWeighIns(
    service.data,
    id,
    days.map((date, index) => ({ date, weightKg: 60 + index / 10, isTyped: false })),
  );

  const ask = await service.askAs('steady');
  const { entries, weeklyChangeKg } = (await ask('GET /api/coaching/progress/weight/')).body;
  // Each day back weighs 0.1 kg more, so the person loses 0.1 kg a day, which is 0.7 in a week.
  expect(weeklyChangeKg).toBe(-0.7);
  const dates: string[] = entries.map(({ date }: { date: string }) => date);
  // The last 56 days are all there, one by one.
  expect(dates.slice(-56)).toEqual(days.slice(0, 56).reverse());
  // The daily part begins on a Monday 56 to 62 days ago, depending on the weekday on which the
  // test runs. Looking only at what is more than 63 days old keeps the result the same on every
  // weekday.
  const earlier = dates.filter((date) => date < days[63]!);
  // Weeks start on Monday, so weekday 6 is Sunday, the last weigh-in of a week that has one for
  // each day.
  expect(earlier).toEqual(
    days
      .slice(64)
      .filter((date) => weekdayOf(date) === 6)
      .reverse(),
  );
});

test("a coach sees a client's year of lifting, and their body only when they share it", async () => {
  const coach = await service.askAs('coach');
  const clients = (await coach('GET /api/coaching/clients/')).body;
  expect(clients.map((link: { status: string }) => link.status)).toEqual(['pending', 'active', 'active', 'active']);
  // Clients are looked up by username, so the test doesn't depend on the ids that the demo data
  // gets.
  const idOf = (username: string): number =>
    clients.find((link: { client: { username: string } }) => link.client.username === username).client.id;
  const read = async (what: string, client: string) =>
    (await coach(`GET /api/coaching/progress/${what}/?client_id=${idOf(client)}`)).body;

  const lifted = await read('exercises', 'emil');
  const deadlift = lifted.find((one: { exerciseName: string }) => one.exerciseName === 'Deadlift');
  expect(deadlift.sessionCount).toBeGreaterThan(60);
  // On his own as well, since his coach plans it by the clock.
  expect(lifted.filter((one: { isTimed: boolean }) => one.isTimed)).toMatchObject([{ exerciseName: 'Plank' }]);

  // Ana doesn't share her body with her coach: food is answered with a plain refusal to share,
  // weight in its usual shape but empty. Her running is still shown, as it doesn't depend on that
  // choice.
  expect(await read('nutrition', 'ana')).toEqual({ shared: false });
  expect(await read('weight', 'ana')).toEqual({ entries: [], trendWeightKg: null, weeklyChangeKg: null });
  expect(await read('running', 'ana')).toMatchObject({ plan: { weeksToRace: expect.any(Number) } });
  // Ben does share, so the same two questions bring his review and his weigh-ins.
  expect(await read('nutrition', 'ben')).toMatchObject({ shared: true, review: { daysLogged: expect.any(Number) } });
  expect((await read('weight', 'ben')).entries.length).toBeGreaterThan(1);
  const ana = await service.askAs('ana');
  // Not sharing concerns the coach alone; Ana still sees her own.
  expect((await ana('GET /api/coaching/progress/nutrition/')).body.shared).toBe(true);
});

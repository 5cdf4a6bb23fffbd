/** @jest-environment node */
import { testService, type TestService } from '../../testService';

let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const names = (found: { username: string }[]) => found.map((coach) => coach.username);

test('coaches who take clients are found before one has an account', async () => {
  const find = async (words: string) => names((await service.ask(`GET /api/coaching/find-coach/?q=${words}`)).body);
  expect(await find('@co')).toEqual(['coach']);
  expect(await find('vogel')).toEqual(['coach']);
  // A coach who takes nobody, and somebody who is no coach.
  expect([await find('noah'), await find('kofi')]).toEqual([[], []]);
});

test('a request to a coach reaches them once, however often it is sent', async () => {
  const [ana, coach] = [await service.askAs('ana'), await service.askAs('coach')];
  const unread = async () => (await coach('GET /api/notifications/unread-count/')).body.count;
  const before = await unread();
  const ask = (name: string) => ana('POST /api/coaching/link-by-username/', { coach_username: name });

  // Already linked, unknown, and not taking clients.
  expect((await ask('coach')).body.status).toBe('active');
  expect([(await ask('nobody')).status, (await ask('noah')).status]).toEqual([404, 404]);
  expect(await unread()).toBe(before);

  const rosa = [await ask('rosa'), await ask('rosa')];
  expect(rosa.map((answer) => answer.body.status)).toEqual(['pending', 'pending']);
  expect(rosa[0]!.body.id).toBe(rosa[1]!.body.id);
  const [found] = (await ana('GET /api/coaching/find-coach/?q=rosa')).body;
  expect(found.connectionStatus).toBe('pending');
});

test('a day of the plan becomes a workout of the client, and of nobody else', async () => {
  const [ana, ben] = [await service.askAs('ana'), await service.askAs('ben')];
  const { planDetail } = (await ana('GET /api/coaching/my-plan/')).body;
  expect(planDetail).toMatchObject({ title: 'Run Strong', coachUsername: 'coach', durationWeeks: 4 });
  const day = planDetail.days[2];
  expect(day).toMatchObject({ weekNumber: 2, dayNumber: 1, name: 'Legs and Hips' });

  const { workoutId } = (await ana(`POST /api/coaching/plan-days/${day.id}/log/`)).body;
  const { body: workout } = await ana(`GET /api/workouts/${workoutId}/`);
  expect(workout).toMatchObject({ title: 'Legs and Hips', isOwner: true, exerciseCount: day.exercises.length });
  expect(workout.exercises[0]).toMatchObject({
    sets: 3,
    reps: 8,
    weight_kg: 42.5,
    notes: 'Count the seconds.',
    exercise: { name: day.exercises[0].exerciseDetail.name },
  });

  expect((await ben('GET /api/coaching/my-plan/')).body).toEqual({ planDetail: null });
  expect((await ben(`POST /api/coaching/plan-days/${day.id}/log/`)).status).toBe(404);
});

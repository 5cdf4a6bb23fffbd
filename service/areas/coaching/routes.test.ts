/** @jest-environment node */
import { notifications } from '../notifications/records';
import { testService, type TestService } from '../../testService';

/**
 * The tests here share one running service, so what one of them writes is still there for the
 * next.
 */
let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

const names = (found: { username: string }[]) => found.map((coach) => coach.username);

// `service.ask` sends no account along, which the route allows. The words match with a leading "@"
// and without one.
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
  // Counted before anything is sent, because the coach may already have unread notices from the
  // demo data. The later check is then for no difference, not for zero.
  const before = await unread();
  const ask = (name: string) => ana('POST /api/coaching/link-by-username/', { coach_username: name });

  // Already linked, unknown, and not taking clients.
  expect((await ask('coach')).body.status).toBe('active');
  // Both get the same 404, so the answer doesn't tell an unknown name from a coach who takes
  // nobody.
  expect([(await ask('nobody')).status, (await ask('noah')).status]).toEqual([404, 404]);
  expect(await unread()).toBe(before);

  // The second request starts only after the first was answered, so it finds the pending link and
  // gets the same id back instead of a second row.
  const rosa = [await ask('rosa'), await ask('rosa')];
  expect(rosa.map((answer) => answer.body.status)).toEqual(['pending', 'pending']);
  expect(rosa[0]!.body.id).toBe(rosa[1]!.body.id);
  // Signed in, the same search also says how the searcher stands with each coach found.
  const [found] = (await ana('GET /api/coaching/find-coach/?q=rosa')).body;
  expect(found.connectionStatus).toBe('pending');
});

test('whoever is accepted is a client at once', async () => {
  const [ana, coach] = [await service.askAs('ana'), await service.askAs('coach')];
  const coaches = async () => (await ana('GET /api/coaching/coaches/')).body;
  // The first entry is the open request, because pending links are sorted before active ones.
  const [request] = (await coach('GET /api/coaching/clients/')).body;
  expect(request).toMatchObject({ status: 'pending', client: { username: 'kofi', firstName: 'Kofi' } });
  expect(await coaches()).toContainEqual(expect.objectContaining({ coachUsername: 'coach', status: 'active' }));

  // The sender is a parameter, so that the client's side and the coach's side send the very same
  // request.
  const answer = (ask: typeof ana, action: string) =>
    ask(`PATCH /api/coaching/link/${request.linkId}/`, { action }).then(({ status }) => status);
  // Being a client of this coach gives no say over the link: only the person named as its coach
  // may answer.
  expect(await answer(ana, 'accept')).toBe(403);
  // The second one comes from a phone that heard no answer.
  expect([await answer(coach, 'accept'), await answer(coach, 'accept')]).toEqual([200, 200]);
  // An accepted link can't be declined any more, and the refusal leaves it active.
  expect(await answer(coach, 'decline')).toBe(409);
  // The list must match in length too, so this also proves that accepting twice told the client
  // only once.
  const told = service.data.table(notifications).filter(({ personId }) => personId === request.client.id);
  expect(told).toMatchObject([{ type: 'coach_accepted', targetType: 'coach_link' }]);
});

test('a coach writes a plan, and its client follows it from then on', async () => {
  const [ben, coach] = [await service.askAs('ben'), await service.askAs('coach')];
  const plan = { title: 'First Pull-up', description: '', duration_weeks: 8 };
  const { body: made } = await coach('POST /api/coaching/plans/', plan);
  expect(made).toMatchObject({ durationWeeks: 8, coachUsername: 'coach', days: [] });
  // The plan just made comes first in the coach's list, and it reads the same there as in the
  // answer to its creation.
  expect((await coach('GET /api/coaching/plans/')).body[0]).toEqual(made);

  const path = `/api/coaching/plans/${made.id}/days/` as const;
  const addDay = (weekNumber: number, dayNumber: number, ask = coach) =>
    ask(`POST ${path}`, { weekNumber, dayNumber, name: `Day ${dayNumber}`, notes: '' });
  // Week 2 is added before week 1 on purpose: the list further down must come back in order of
  // weeks, not of creation.
  await addDay(2, 1);
  const { body: day } = await addDay(1, 2);
  // A week and day number can be taken once within a plan. The repeat is refused and adds nothing,
  // as the list below still has two days.
  expect((await addDay(1, 2)).body.detail).toMatch(/unique/);
  // Ben follows plans but didn't write this one, so he can't add days to it.
  expect((await addDay(1, 3, ben)).status).toBe(403);
  const lift = { order: 0, sets: 3, reps: 10, weightKg: 12.5, restSec: 90, notes: 'Slowly.' };
  // The exercise id is accepted as a number and as a string. The requests run one after the other,
  // so the push-up stays first.
  for (const exercise of [1, '2']) await coach(`POST ${path}${day.id}/exercises/`, { ...lift, exercise });
  expect((await coach(`GET ${path}`)).body).toMatchObject([
    { weekNumber: 1, exercises: [{ exerciseDetail: { name: 'Push-up' } }, { weightKg: 12.5, restSec: 90 }] },
    { weekNumber: 2 },
  ]);

  // Assigning the same plan twice must succeed both times, yet only one notice may reach the
  // client, which the one-element list below checks.
  const assign = () => coach(`POST /api/coaching/plans/${made.id}/assign/`, { client_id: 2, start_date: null });
  for (const { status } of [await assign(), await assign()]) expect(status).toBe(200);
  expect((await ben('GET /api/coaching/my-plan/')).body.planDetail.title).toBe('First Pull-up');
  const news = service.data.table(notifications).filter(({ type }) => type === 'coach_plan');
  expect(news).toMatchObject([{ personId: 2, data: { route: '/(tabs)/profile/my_plan' } }]);

  // Twice for the same tap, once more for another.
  const log = async (key: string) => {
    const { access } = await service.signIn('ben');
    // The key of a tap travels in a header, so this request is put together by hand with a token
    // of its own.
    const headers = { authorization: `Bearer ${access}`, 'idempotency-key': key };
    return (
      await service.app.inject({ method: 'POST', url: `/api/coaching/plan-days/${day.id}/log/`, headers })
    ).json();
  };
  const first = await log('first-tap');
  // A repeated key gets the first answer again, while a new key for the same day logs it anew and
  // answers differently.
  expect(await log('first-tap')).toEqual(first);
  expect(await log('other-tap')).not.toEqual(first);
});

test('a day of the plan becomes a workout of the client, and of nobody else', async () => {
  const [ana, coach] = [await service.askAs('ana'), await service.askAs('coach')];
  const { planDetail } = (await ana('GET /api/coaching/my-plan/')).body;
  expect(planDetail).toMatchObject({ title: 'Run Strong', coachUsername: 'coach', durationWeeks: 4 });
  const day = planDetail.days[2];
  expect(day).toMatchObject({ weekNumber: 2, dayNumber: 1, name: 'Legs and Hips' });

  const { workoutId } = (await ana(`POST /api/coaching/plan-days/${day.id}/log/`)).body;
  const { body: workout } = await ana(`GET /api/workouts/${workoutId}/`);
  // The workout takes its title and its number of exercises from the day of the plan, and belongs
  // to the client who logged it.
  expect(workout).toMatchObject({ title: 'Legs and Hips', isOwner: true, exerciseCount: day.exercises.length });
  expect(workout.exercises[0]).toMatchObject({
    sets: 3,
    reps: 8,
    weight_kg: 42.5,
    notes: 'Count the seconds.',
    exercise: { name: day.exercises[0].exerciseDetail.name },
  });

  // Having no plan is an ordinary answer with null, not an error.
  expect((await coach('GET /api/coaching/my-plan/')).body).toEqual({ planDetail: null });
  // Even the coach named on the plan can't log its day, since the plan isn't assigned to them.
  // They get a 404, as if the day didn't exist.
  expect((await coach(`POST /api/coaching/plan-days/${day.id}/log/`)).status).toBe(404);
});

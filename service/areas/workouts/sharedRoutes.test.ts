/** @jest-environment node */
import { testService, type TestService } from '../../testService';

type Ask = Awaited<ReturnType<TestService['askAs']>>;

let service: TestService;
let ana: Ask;
let ben: Ask;
let coach: Ask;
// One service serves both tests, so workouts copied in the first are still there in the second,
// which finds its original by title.
beforeAll(async () => {
  service = await testService();
  [ana, ben, coach] = (await Promise.all(['ana', 'ben', 'coach'].map(service.askAs))) as [Ask, Ask, Ask];
});
afterAll(() => service.stop());

const titles = ({ body }: Awaited<ReturnType<Ask>>) => body.results.map((one: { title: string }) => one.title);

test('a profile shows its workouts to those who may see what the person does', async () => {
  const ofAna = await service.ask('GET /api/users/ana/workouts/?page_size=100');
  expect(titles(ofAna)).toEqual(expect.arrayContaining(['Push Day', 'Hips for Runners']));
  // Coach owns this one; it stands on Ana's profile without being hers, hence isOwner is false
  // below.
  const { id } = ofAna.body.results.find((one: { title: string }) => one.title === 'Hips for Runners');
  expect((await service.ask(`GET /api/users/ana/workouts/${id}/`)).body).toMatchObject({
    ownerUsername: 'coach',
    isOwner: false,
    exercises: expect.arrayContaining([expect.objectContaining({ sets: 3, reps: 12 })]),
  });
  expect((await service.ask('GET /api/users/ana/exercises/')).body.count).toBe(2);

  // Ben is private: Coach follows him, a visitor doesn't.
  const [mine] = (await ben('GET /api/workouts/')).body.results;
  // Ben's own account supplies the id, since the list on his profile is refused to a visitor.
  const path = `/api/users/ben/workouts/${mine.id}/` as const;
  // Each row holds who asks and the statuses expected for the list, the detail and the copy. The
  // visitor gets 401 and not 403 for the copy, because that route needs a sign-in before it looks
  // at the workout.
  for (const [ask, list, detail, copy] of [
    [coach, 200, 200, 201],
    [service.ask, 403, 403, 401],
    [await service.askAs('ana'), 200, 200, 201],
  ] as const) {
    const answers = [
      await ask('GET /api/users/ben/workouts/'),
      await ask(`GET ${path}`),
      await ask(`POST ${path}copy/`),
    ];
    expect(answers.map(({ status }) => status)).toEqual([list, detail, copy]);
  }
  expect((await service.ask('GET /api/users/ben/exercises/')).status).toBe(403);
});

test('a copy is a workout of its own', async () => {
  const { results } = (await coach('GET /api/workouts/')).body;
  const original = results.find((one: { title: string }) => one.title === 'Upper');
  const { body: copy } = await ana(`POST /api/users/coach/workouts/${original.id}/copy/`);
  expect(copy).toMatchObject({ title: original.title, isOwner: true, mentionedUsernames: [] });
  const [mine] = (await ana(`GET /api/workouts/${copy.id}/`)).body.exercises;
  // Changes count and weight in the copy only; had both workouts shared an item, the original
  // would now show one set at 20 kg instead of five at 97.5.
  await ana(`PATCH /api/workouts/${copy.id}/exercise-items/${mine.id}/`, { sets: 1, weight_kg: 20 });

  const [theirs] = (await coach(`GET /api/workouts/${original.id}/`)).body.exercises;
  expect(theirs.id).not.toBe(mine.id);
  expect(theirs).toMatchObject({ exercise_id: mine.exercise_id, sets: 5, weight_kg: 97.5 });
  expect(theirs.template_sets).toHaveLength(5);
});

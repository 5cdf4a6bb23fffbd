/** @jest-environment node */
import { exercises, exerciseUses } from './records';
import { testService, type TestService } from '../../testService';

/**
 * Derived from askAs, so the helpers below follow when its signature changes.
 */
type Ask = Awaited<ReturnType<TestService['askAs']>>;

/**
 * All tests share this service and its data. Those that create an exercise delete it again, so
 * that later lists aren't changed by it.
 */
let service: TestService;
let ana: Ask;
let ben: Ask;
let coach: Ask;
beforeAll(async () => {
  service = await testService();
  // The names must stand in the same order as the variables. The cast is needed because map
  // promises an array of any length, not three items.
  [ana, ben, coach] = (await Promise.all(['ana', 'ben', 'coach'].map(service.askAs))) as [Ask, Ask, Ask];
});
afterAll(() => service.stop());

/**
 * Takes a page with `results` as well as a bare list, which is how the suggestions come.
 */
const names = ({ body }: Awaited<ReturnType<Ask>>): string[] =>
  (body.results ?? body).map((one: { ownerUsername: string; name: string }) => `${one.ownerUsername}: ${one.name}`);
const create = async (ask: Ask, name: string) => (await ask('POST /api/exercises/', { name, muscleGroup: '' })).body.id;

test('the own list holds everything, the public one the videos of those whom the viewer may see', async () => {
  // Newest first: the demo added these 1, 35 and 61 days ago. The first has no video and still
  // belongs in the own list.
  expect(names(await ana('GET /api/exercises/?mine=true'))).toEqual([
    'ana: Single-leg Calf Raise',
    'ana: Hip Thrust',
    'ana: Push-up',
  ]);
  // Leila is private: Ana follows her, Coach doesn't.
  const lunge = 'leila: Walking Lunge';
  // A page of 100 holds the whole demo list, so a missing name means that it is hidden and not
  // that it is on the next page.
  const [forAna, forCoach] = [
    await ana('GET /api/exercises/?public=true&page_size=100'),
    await coach('GET /api/exercises/?public=true&page_size=100'),
  ];
  expect([names(forAna).includes(lunge), names(forCoach).includes(lunge)]).toEqual([true, false]);
  // publicExercises asks for a film, and that holds for the owner's own exercises too.
  expect(names(forAna)).not.toContain('ana: Single-leg Calf Raise');

  const { id } = forAna.body.results.find((one: { name: string }) => one.name === 'Walking Lunge');
  expect((await ana(`GET /api/exercises/${id}/`)).body).toMatchObject({ id, isOwner: false, likedByMe: true });
  // The exercise exists, so the answer is 403 and not 404. The last of the three asks without
  // signing in.
  expect([
    (await coach(`GET /api/exercises/${id}/`)).status,
    (await coach(`POST /api/exercises/${id}/like/`)).status,
    (await service.ask(`GET /api/exercises/${id}/`)).status,
  ]).toEqual([403, 403, 403]);
  const { body: clips } = await service.ask('GET /api/exercises/suggest/?q=plank');
  expect((await service.ask(`GET /api/exercises/${clips[0].id}/`)).body).toMatchObject({
    name: 'Plank',
    isOwner: false,
  });
});

// Case and surplus spaces don't matter, and the text in muscleGroup is searched as well, which is
// how "three seconds" finds Tempo Squat. A single letter suggests nothing.
test.each([
  ['  back   SQUAT ', 'noah: Back Squat'],
  ['bar', 'coach: Barbell Row'],
  // The exact name before longer ones, and one's own before those of others.
  ['hip thrust', 'ana: Hip Thrust'],
  ['three seconds', 'coach: Tempo Squat'],
  ['s', undefined],
  ['nothing like it', undefined],
])('"%s" suggests first %s', async (words, first) => {
  // An empty list has no first item, so `undefined` in the table stands for no suggestion at all.
  expect(names(await ana(`GET /api/exercises/suggest/?limit=3&q=${encodeURIComponent(words)}`))[0]).toBe(first);
});

test('only the owner changes an exercise', async () => {
  const id = await create(ana, ' Front Squat ');
  const rename = (ask: Ask, name: string) => ask(`PATCH /api/exercises/${id}/`, { name });
  expect([(await rename(coach, 'Mine')).status, (await coach(`DELETE /api/exercises/${id}/`)).status]).toEqual([
    403, 403,
  ]);
  // A name of blanks alone and one of 201 characters are refused. The next line shows that neither
  // attempt changed the stored name, and that the blanks around it were trimmed at creation.
  expect([(await rename(ana, '  ')).status, (await rename(ana, 'x'.repeat(201))).status]).toEqual([400, 400]);
  expect((await ana(`GET /api/exercises/${id}/`)).body.name).toBe('Front Squat');
  expect((await rename(ana, 'Zercher Squat')).body.name).toBe('Zercher Squat');
  expect((await ana(`DELETE /api/exercises/${id}/`)).status).toBe(204);
  expect((await ana(`GET /api/exercises/${id}/`)).status).toBe(404);
});

test('a like counts once, however often it is sent', async () => {
  const id = await create(ana, 'Likeable');
  const like = `/api/exercises/${id}/like/` as const;
  await coach(`POST ${like}`);
  expect((await coach(`POST ${like}`)).body).toEqual({ likedByMe: true, likeCount: 1 });
  // Ana never liked it, so taking her like back succeeds and leaves Coach's in the count.
  expect((await ana(`DELETE ${like}`)).body).toEqual({ likedByMe: false, likeCount: 1 });
  expect((await coach(`DELETE ${like}`)).body).toEqual({ likedByMe: false, likeCount: 0 });
  await ana(`DELETE /api/exercises/${id}/`);
});

test('an exercise that workouts use is deleted only when its owner says so, and leaves them a record', async () => {
  const id = await create(ben, 'Shared');
  const [benId, coachId] = [(await ben('GET /api/me/')).body.id, (await coach('GET /api/me/')).body.id];
  // Plays an area whose workouts contain the exercise. The list belongs to the module and the
  // function stays in it, so it answers for this one id and leaves other exercises unused. Ben
  // appears once and Coach twice, which gives the counts 1 and 2 below.
  exerciseUses.push((_, exerciseId) => (exerciseId === id ? [benId, coachId, coachId] : []));
  const counts = { ownWorkoutReferences: 1, externalWorkoutReferences: 2 };

  expect((await ben(`GET /api/exercises/${id}/deletion-impact/`)).body).toEqual({
    hasActiveSnapshots: true,
    ...counts,
  });
  // The refusal carries the counts and deletes nothing: Coach can still open the exercise
  // afterwards.
  expect(await ben(`DELETE /api/exercises/${id}/`)).toMatchObject({
    status: 409,
    body: { code: 'exercise_in_use', ...counts },
  });
  // Ben is private, and Coach has it in a workout.
  expect((await coach(`GET /api/exercises/${id}/`)).status).toBe(200);

  expect((await ben(`DELETE /api/exercises/${id}/?delete_everywhere=true`)).status).toBe(204);
  // exerciseFor checks `removed` before it asks who uses the exercise, so even Coach gets 404 now.
  expect((await coach(`GET /api/exercises/${id}/`)).status).toBe(404);
  expect(names(await ben('GET /api/exercises/?mine=true'))).not.toContain('ben: Shared');
  // Read from the table, since the routes no longer show it. The name stays for the workouts,
  // while the film is gone.
  expect(service.data.table(exercises).get(id)).toMatchObject({ name: 'Shared', removed: true, film: null });
});

test('a film plays without a sign-in, in parts, and in an app on another port', async () => {
  // The list is newest first, so its last item is Push-up, which has a film.
  const pushUp = (await ana('GET /api/exercises/?mine=true')).body.results.at(-1);
  const master: string = (await service.ask(`GET ${pushUp.hlsUrl}`)).body;
  // In a playlist, lines with # are tags and the others are addresses, here one for each variant.
  const variants = master.split('\n').filter((line) => line && !line.startsWith('#'));
  expect(variants).toHaveLength(4);

  // The ".." removes the variant playlist's own file name, so 0.ts is looked for beside it. The
  // host is just there to make a complete URL, and only the path is kept.
  const segment = new URL(`${variants[0]}/../0.ts`, `http://localhost${pushUp.hlsUrl}`).pathname;
  for (const [url, type] of [
    [segment, 'video/mp2t'],
    [pushUp.videoUrl, 'video/mp4'],
    [pushUp.previewGifUrl, 'image/gif'],
    [pushUp.thumbnailSmallUrl, 'image/jpeg'],
  ]) {
    // Both ends of a range count, so 0-9 is ten bytes. Another port is another origin to a
    // browser, which is why the answer has to name it.
    const headers = { origin: 'http://localhost:8081', range: 'bytes=0-9' };
    expect(await service.app.inject({ url, headers })).toMatchObject({
      statusCode: 206,
      headers: { 'content-type': type, 'content-length': '10', 'access-control-allow-origin': headers.origin },
    });
  }
});

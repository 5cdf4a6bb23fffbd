/** @jest-environment node */
import { openAsBlob } from 'node:fs';
import { join } from 'node:path';

import { testService, type TestService } from './testService';

/**
 * Runs one strict service for all tests here and asks it over its API as two signed-in people, ana
 * and the coach. The tests pin down the forms of its answers, addresses it answers with 404,
 * repeats that count twice, and fields that appear only on request. They share the service's data,
 * so what one test stores is still there for the next.
 */
let service: TestService;
let ana: Awaited<ReturnType<TestService['askAs']>>;
beforeAll(async () => {
  service = await testService({ strict: true });
  ana = await service.askAs('ana');
});
afterAll(() => service.stop());

test('a strict service writes its answers in the forms that the app has to understand', async () => {
  const note = (await ana('POST /api/notes/', { title: 'Shoes' })).body;
  expect(note).toMatchObject({ id: expect.any(Number), createdAt: expect.stringMatching(/\+00:00$/) });
  expect((await ana('GET /api/notes/')).body.results[0]).toEqual(note);
  // The forms differ by route: this id is a text and the name has an underscore, while a note has
  // a number and `createdAt`.
  expect((await ana('GET /api/me/')).body).toMatchObject({ id: '1', first_name: 'Ana' });
  // Sent as `weight_kg`, complained about as `weightKg`. Taking `detail` out first makes the test
  // fail if a general message comes along.
  const { detail, ...fields } = (await ana('POST /api/nutrition/weight/', { weight_kg: 'much' })).body;
  expect([detail, fields]).toEqual([undefined, { weightKg: [expect.stringContaining('must be')] }]);
});

test.each(['running/posts/1/', 'running/runs/1/', 'workout-sessions/?date=2027-01-31'])(
  'a strict service does not know the address %s',
  async (address) => {
    expect((await ana(`GET /api/${address}`)).status).toBe(404);
  },
);

test('a strict service makes everything twice that is sent twice', async () => {
  const comment = { targetType: 'exercise', targetId: '1', body: 'Again!', clientId: 'local:1' };
  const sent = [await ana('POST /api/comments/', comment), await ana('POST /api/comments/', comment)];
  // Both requests carry the same `clientId`; merged into one, they would leave a set of size 1.
  expect(new Set(sent.map(({ body }) => body.id)).size).toBe(2);

  const { postId } = (await ana('POST /api/running/posts/', { caption: 'Twice', publish: false })).body;
  for (let time = 0; time < 2; time += 1) {
    const photo = new FormData();
    photo.set('type', 'image');
    photo.set('clientId', 'photo-1');
    photo.set('file', await openAsBlob(join(__dirname, 'demo/media/people/mia.jpg')), 'mia.jpg');
    expect((await ana(`POST /api/running/posts/${postId}/media/`, photo)).status).toBe(204);
  }
  // A 204 has no body, so only the published post shows that both photos were kept.
  expect((await ana(`POST /api/running/posts/${postId}/publish/`)).body.post.media).toHaveLength(2);
});

test('a strict service says and takes no more than Kavel’s own', async () => {
  const said = async (more?: Record<string, string>) => {
    const coach = service.askWith((await service.signIn('coach')).access, more);
    const answers = ['GET /api/nutrition/coaching/', 'GET /api/coaching/progress/exercises/'] as const;
    return JSON.stringify(await Promise.all(answers.map(async (request) => (await coach(request)).body)));
  };
  const extras = /"(standing|isTimed|is_timed)"/;
  // Proves first that these answers can hold the extras; otherwise the next check would also pass
  // on empty ones.
  expect(await said({ 'x-usual-answers': 'on' })).toMatch(extras);
  expect(await said()).not.toMatch(extras);
  const coach = await service.askAs('coach');
  expect((await coach('GET /api/coaching/sessions/')).status).toBe(200);
  expect((await coach('GET /api/coaching/sessions/?from=2027-01-31')).body).toEqual({ from: [expect.any(String)] });
});

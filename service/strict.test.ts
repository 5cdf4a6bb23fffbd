/** @jest-environment node */
import { testService, type TestService } from './testService';

let service: TestService;
let ana: Awaited<ReturnType<TestService['askAs']>>;
beforeAll(async () => {
  service = await testService({ strict: true });
  ana = await service.askAs('ana');
});
afterAll(() => service.stop());

test('a strict service writes its answers in the forms that the app has to understand', async () => {
  const note = (await ana('POST /api/notes/', { title: 'Shoes' })).body;
  expect(note).toMatchObject({ id: expect.any(Number), title: 'Shoes' });
  expect((await ana('GET /api/me/')).body).toMatchObject({ id: '1', first_name: 'Ana' });
  const { detail, ...fields } = (await ana('POST /api/nutrition/weight/', { weight_kg: 'much' })).body;
  expect([detail, fields]).toEqual([undefined, { weightKg: [expect.stringContaining('must be')] }]);
});

test('a strict service makes everything twice that is sent twice', async () => {
  const comment = { targetType: 'exercise', targetId: '1', body: 'Again!', clientId: 'local:1' };
  const sent = [await ana('POST /api/comments/', comment), await ana('POST /api/comments/', comment)];
  expect(new Set(sent.map(({ body }) => body.id)).size).toBe(2);
  expect((await ana('GET /api/running/posts/1/')).status).toBe(404);
});

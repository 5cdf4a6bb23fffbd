/** @jest-environment node */
import { testService, type TestService } from '../../testService';

let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

test('notes are their owner’s, the latest change first', async () => {
  const [ana, ben] = [await service.askAs('ana'), await service.askAs('ben')];
  const note = { title: 'Shoes', content: 'Two pairs\n', color: '#223D70' };
  const first = (await ana('POST /api/notes/', note)).body;
  await ana('POST /api/notes/', { ...note, title: 'Socks' });
  expect(first).toMatchObject({ ...note, createdAt: first.updatedAt });

  // Changes within one millisecond can't be told apart.
  await new Promise((resolve) => setTimeout(resolve, 5));
  // Shoes was created before Socks, so only this change can bring it back to the top.
  await ana(`PATCH /api/notes/${first.id}/`, { ...note, content: 'Three pairs' });
  const titles = async () => (await ana('GET /api/notes/')).body.map(({ title }: { title: string }) => title);
  // The empty title belongs to ana's latest demo note, which is a day old.
  expect((await titles()).slice(0, 3)).toEqual(['Shoes', 'Socks', '']);

  expect((await ben(`PATCH /api/notes/${first.id}/`, { title: 'Mine' })).status).toBe(404);
  // The answer isn't looked at; what counts is that ana's note is still there afterwards.
  await ben(`DELETE /api/notes/${first.id}/`);
  expect((await titles())[0]).toBe('Shoes');
  // Deleting a note that is already gone is answered with 204 as well, so a repeated request does
  // no harm.
  for (let time = 0; time < 2; time += 1) expect((await ana(`DELETE /api/notes/${first.id}/`)).status).toBe(204);
  expect((await titles())[0]).toBe('Socks');
});

/** @jest-environment node */
import { testService, type TestService } from '../../testService';
import { notify } from './routes';

let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

test('pages lead through the whole list once, also when something new comes in meanwhile', async () => {
  const ana = await service.askAs('ana');
  const titles: string[] = [];
  let next: string | null = 'http://localhost/api/notifications/?page_size=2';
  while (next) {
    const { origin, pathname, search } = new URL(next);
    expect(origin).toBe('http://localhost');
    const { body } = await ana(`GET ${pathname}${search}`);
    titles.push(...body.results.map((one: { title: string }) => one.title));
    next = body.next;
    if (titles.length === 2) notify(service.data, { personId: 1, type: 'system', title: 'New' });
  }
  expect(titles).toEqual([
    'jonas started following you',
    'yuki started following you',
    'ines started following you',
    'You reached level 14',
    'kofi started following you',
  ]);
});

test("reading lowers one's own count, and nobody reads for somebody else", async () => {
  const [ben, coach] = [await service.askAs('ben'), await service.askAs('coach')];
  const unread = async (ask: typeof ben) => (await ask('GET /api/notifications/unread-count/')).body.count;
  const [newest] = (await ben('GET /api/notifications/')).body.results;

  expect((await coach(`POST /api/notifications/${newest.id}/read/`)).status).toBe(404);
  expect(await unread(ben)).toBe(2);
  expect((await ben(`POST /api/notifications/${newest.id}/read/`)).body).toMatchObject({ id: newest.id, isRead: true });
  expect(await unread(ben)).toBe(1);
  await ben('POST /api/notifications/mark-all-read/');
  expect([await unread(ben), await unread(coach)]).toEqual([0, 1]);
});

/** @jest-environment node */
import { testService, type TestService } from '../../testService';
import { notify } from './records';

let service: TestService;
// All tests here share one service, so what one of them adds or marks as read is still there for
// the next.
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

interface Told {
  id: string;
  type: string;
  title: string;
  targetType: string;
  targetId: string;
  data: Record<string, unknown>;
}
/**
 * Asks for a single page of 100, so the tests see no more than that.
 */
const toldTo = async (username: string): Promise<Told[]> =>
  (await (await service.askAs(username))('GET /api/notifications/?page_size=100')).body.results;

test('pages lead through the whole list once, also when something new comes in meanwhile', async () => {
  const ana = await service.askAs('ana');
  const whole = (await toldTo('ana')).map(({ id }) => id);
  const paged: string[] = [];
  let next: string | null = 'http://localhost/api/notifications/?page_size=30';
  // The second condition ends the loop even if `next` kept leading on for ever.
  while (next && paged.length < whole.length) {
    // `next` is a whole address, but `ana` takes only a path with its query, so the origin is
    // checked and then dropped.
    const { origin, pathname, search } = new URL(next);
    expect(origin).toBe('http://localhost');
    const { body } = await ana(`GET ${pathname}${search}`);
    paged.push(...body.results.map(({ id }: Told) => id));
    next = body.next;
    // Happens once, after the first page. If pages were counted from the top, the new row would
    // push the last one of page one onto page two, and the check for duplicates below would fail.
    if (paged.length === 30) notify(service.data, { personId: 1, type: 'level_up', title: 'New' });
  }
  expect(paged.slice(0, whole.length)).toEqual(whole);
  expect(new Set(paged).size).toBe(paged.length);
});

test("reading lowers one's own count, and nobody reads for somebody else", async () => {
  const [ben, coach] = [await service.askAs('ben'), await service.askAs('coach')];
  const unread = async (ask: typeof ben) => (await ask('GET /api/notifications/unread-count/')).body.count;
  const [newest] = (await ben('GET /api/notifications/')).body.results;
  const [ofBen, ofCoach] = [await unread(ben), await unread(coach)];
  // With just one unread, nothing would be left for mark-all-read to do after the single read.
  expect(ofBen).toBeGreaterThan(1);

  // The id is a real one, but ben's: coach gets a 404, and ben's count stays.
  expect((await coach(`POST /api/notifications/${newest.id}/read/`)).status).toBe(404);
  expect(await unread(ben)).toBe(ofBen);
  expect((await ben(`POST /api/notifications/${newest.id}/read/`)).body).toMatchObject({ id: newest.id, isRead: true });
  expect(await unread(ben)).toBe(ofBen - 1);
  await ben('POST /api/notifications/mark-all-read/');
  // Coach's count is compared with the one from the start, so ben's marking all must not have
  // touched it.
  expect([await unread(ben), await unread(coach)]).toEqual([0, ofCoach]);
});

test('the demo accounts have been told of everything that the app can open, with ids as texts', async () => {
  const [ana, coach] = [await toldTo('ana'), await toldTo('coach')];
  for (const expected of [
    { type: 'comment_reply', data: { target_type: 'run_post' } },
    { type: 'comment_like', data: { target_type: 'run_post' } },
    { type: 'comment_mention', data: { target_type: 'exercise' } },
    { type: 'kudos', data: { route: '/(tabs)/feed', post_id: expect.any(String) } },
    { type: 'feed_news', data: { route: '/(tabs)/feed' } },
    { targetType: 'exercise', targetId: expect.any(String) },
    { targetType: 'conversation', targetId: expect.any(String) },
    { targetType: 'workout', data: { username: 'coach' } },
    { targetType: 'coach_link' },
    { type: 'activity_complete', targetType: 'run' },
  ]) {
    // `data` is wrapped by itself because `objectContaining` would otherwise want it to be equal
    // as a whole. Where nothing is expected of it, `{}` fits whatever is there.
    expect(ana).toContainEqual(
      expect.objectContaining({ ...expected, data: expect.objectContaining(expected.data ?? {}) }),
    );
  }
  const inData = [...ana, ...coach].flatMap(({ data }) => Object.values(data));
  // Comparing with an empty list, rather than checking each value, shows the wrong values when it
  // fails.
  expect(inData.filter((value) => typeof value !== 'string' || value === '')).toEqual([]);
});

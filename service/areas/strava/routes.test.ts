/** @jest-environment node */
import { testService, type TestService } from '../../testService';

/**
 * One service for all tests: the link that the first test leaves to Ben is still there in the
 * second.
 */
let service: TestService;
let ben: Awaited<ReturnType<TestService['askAs']>>;
beforeAll(async () => {
  service = await testService();
  ben = await service.askAs('ben');
});
afterAll(() => service.stop());

/**
 * Only path and query are kept, as the requests go straight to the service without a host. Another
 * `ask` can send other headers.
 */
const connect = async (ask = ben) => {
  const { pathname, search } = new URL((await ask('POST /api/strava/connect/')).body.authorizeUrl);
  return pathname + search;
};
const status = async () => (await ben('GET /api/strava/status/')).body;
/**
 * Sends what the page's form sends: plain text with no fields, and no sign-in, since the `state`
 * alone says who is asked.
 */
const allow = (url: string) =>
  service.app.inject({ method: 'POST', url, headers: { 'content-type': 'text/plain' }, body: '' });

test('links the account that asked, once, and brings the first run', async () => {
  const before = (await ben('GET /api/running/runs/')).body;
  const page = await connect();
  expect(await service.ask(`GET ${page}`)).toMatchObject({ status: 200, body: expect.stringContaining('<b>ben</b>') });
  // Opening the page must not link anything yet; only the button does.
  expect(await status()).toEqual({ configured: true, connected: false, athleteName: '' });

  const answer = await allow(page);
  expect([answer.statusCode, answer.headers.location]).toEqual([303, 'kavel://strava-connected']);
  // The address is used by now, but the link still stands, so a second tap ends like the first.
  expect((await allow(page)).statusCode).toBe(303);
  expect(await status()).toEqual({ configured: true, connected: true, athleteName: 'Ben Carter' });
  const [run, ...others] = (await ben('GET /api/running/runs/')).body;
  expect(others).toEqual(before);
  expect((await ben('GET /api/notifications/')).body.results).toContainEqual(
    expect.objectContaining({ type: 'activity_complete', targetType: 'run', targetId: run.id }),
  );

  await ben('POST /api/strava/disconnect/');
  // With the link gone, the used address must not bring it back.
  expect((await allow(page)).statusCode).toBe(403);
  expect((await status()).connected).toBe(false);
  await allow(await connect());
  // Linking anew brings no second run, because `importRun` already knows its `externalId`.
  expect((await ben('GET /api/running/runs/')).body).toHaveLength(before.length + 1);
});

test('leads a browser back to the page that it came from', async () => {
  const { access } = await service.signIn('ben');
  // The origin is signed into the `state` as the client, so the way back leads there and not to
  // the phone app.
  const answer = await allow(await connect(service.askWith(access, { origin: 'http://localhost:8081' })));
  expect(answer.headers.location).toBe('http://localhost:8081/strava-connected');
});

test('takes no address that it has not written itself', async () => {
  const { access } = await service.signIn('ana');
  const page = (await connect()).split('?')[0];
  // `access` is a genuine token of this service, but made for signing in; it must not pass where
  // one of the kind 'strava' is expected.
  for (const state of ['', 'x', access]) expect((await allow(`${page}?state=${state}`)).statusCode).toBe(403);
});

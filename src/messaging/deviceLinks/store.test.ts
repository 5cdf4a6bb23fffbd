/*
 * Runs the real store against a fake HTTP server whose answer each test sets for itself. The tests
 * look at the number of requests sent and at the state left behind, above all when refreshes
 * overlap, fail or outlive the user they were made for.
 */
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useDeviceLinkStore } from './store';

/**
 * Reads the state anew at each call, as an object taken earlier would not show later changes.
 */
const store = () => useDeviceLinkStore.getState();
/**
 * The digit becomes the first character of the id, by which shown() tells requests apart. Each one
 * ends a minute after now.
 */
const request = (digit: string, now = Date.now()) => ({
  id: `${digit}f1c1f7e-3f0a-4c55-9b4a-0d6a3f1f2b0a`,
  status: 'pending',
  expiresAt: new Date(now + 60_000).toISOString(),
});
const shown = () => store().pendingRequests.map(({ id }) => id[0]);

beforeEach(() => startOver(1));

test('asks once more, however often it was asked meanwhile', async () => {
  server.answer = () => json({ requests: [request('1')] });
  // Not awaited yet, so that the ten events arrive while it is still running.
  const refresh = store().refresh(1);
  for (let event = 0; event < 10; event += 1) {
    expect(store().applyRealtimeEvent({ type: 'message.device_link_requested' }, 1)).toBe(true);
  }
  await refresh;
  // One for the first refresh and one for all ten events together.
  expect(sentRequests).toHaveLength(2);
  expect(store()).toMatchObject({ loading: false, syncError: null });
  expect(store().applyRealtimeEvent({ type: 'message.created' }, 1)).toBe(false);
  await store().refresh(Number.NaN);
  // No number for a user means no request, so the count stays at 2.
  expect(sentRequests).toHaveLength(2);
});

test('goes on announcing what it knows while the server is out of reach', async () => {
  server.answer = () => json([request('1')]);
  await store().refresh(1);
  server.answer = noAnswer;
  await store().refresh(1);
  expect(shown()).toEqual(['1']);
  expect(store().syncError).not.toBeNull();
});

test('shows a request by the clock of the server, however wrong the one of the phone is', async () => {
  const now = Date.now();
  // The phone runs 20 minutes ahead, so by its own clock the request ended 19 minutes ago. Timers
  // stay real, or the awaited answers might never come.
  jest.useFakeTimers({
    now: now + 20 * 60_000,
    doNotFake: ['setTimeout', 'setImmediate', 'queueMicrotask', 'nextTick'],
  });
  server.answer = () => ({ ...json([request('1', now)]), date: new Date(now).toUTCString() });
  await store().refresh(1);
  expect(shown()).toEqual(['1']);
  jest.useRealTimers();
  // The phone's clock is right again.
  await store().refresh(1);
});

test("drops an answer that comes after another user's, or after the session", async () => {
  // Holds every request open, so that the test picks when each is answered.
  const answers: ((digit: string) => void)[] = [];
  server.answer = () => new Promise((resolve) => answers.push((digit) => resolve(json([request(digit)]))));
  const until = async (count: number) => {
    while (answers.length < count) await new Promise((resolve) => setTimeout(resolve));
  };
  const first = store().refresh(1);
  await until(1);
  const second = store().refresh(2);
  await until(2);
  answers[0]!('1');
  await first;
  // The first user's answer changes nothing, and loading stays true for the second request, which
  // is still open.
  expect(store()).toMatchObject({ viewerUserId: 2, pendingRequests: [], loading: true });
  answers[1]!('2');
  await second;
  expect(shown()).toEqual(['2']);

  const last = store().refresh(2);
  await until(3);
  store().reset();
  answers[2]!('3');
  await last;
  expect(store()).toMatchObject({ viewerUserId: null, pendingRequests: [], loading: false });
});

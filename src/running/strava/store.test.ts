/*
 * Drives the link store against a fake server. Before each test the store is reset and loaded as
 * linked; the test then swaps `server.answer` and checks what the store holds afterwards.
 */
import { server } from '@/native/http/fake';
import { openUrl } from '@/native/openUrl';
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useStravaStore } from './store';

jest.mock('@/native/openUrl', () => ({ openUrl: jest.fn(async () => {}) }));

const state = () => useStravaStore.getState();
/**
 * The name is a number on purpose: the store turns it into the text '7'.
 */
const linked = { configured: true, connected: true, athleteName: 7 };

beforeEach(async () => {
  jest.mocked(openUrl).mockClear();
  startOver();
  server.answer = () => json(linked);
  await state().load();
});

it('keeps what it knows when nobody answers', async () => {
  server.answer = noAnswer;
  await state().load();
  expect(state()).toMatchObject({ configured: true, connected: true, athleteName: '7', loading: false });
});

it('stays connected until the server has removed the link', async () => {
  server.answer = () => json({ detail: 'Later' }, 500);
  await expect(state().disconnect()).rejects.toThrow();
  expect(state()).toMatchObject({ connected: true, athleteName: '7' });
  server.answer = () => json({});
  const waiting = answerLater();
  const load = state().load();
  const removal = state().disconnect();
  await settle();
  // The requests are answered in reverse order: the removal, sent second, comes first.
  waiting[1]!.answer({});
  await removal;
  // This late status still says connected. `load` saw true when it began and finds false now, so
  // it takes over `configured` alone.
  waiting[0]!.answer(linked);
  await load;
  expect(state()).toMatchObject({ configured: true, connected: false, athleteName: '' });
});

it.each([
  [json({ authorizeUrl: 'https://example.com/allow' }), true],
  [json({ authorizeUrl: '' }), false],
  [json({ detail: 'No' }, 403), false],
])('leads to where the link is allowed, if there is such a place (%#)', async (answer, isOpened) => {
  server.answer = () => answer;
  expect(await state().connect()).toBe(isOpened);
  // An empty address and a refusal both end in false, with nothing opened.
  expect(jest.mocked(openUrl).mock.calls).toEqual(isOpened ? [['https://example.com/allow']] : []);
  expect(state().connecting).toBe(false);
});

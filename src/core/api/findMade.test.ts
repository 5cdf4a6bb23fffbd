/*
 * Runs `createOnce`, `findMade` and `client` together against the fake server, to check that a
 * create whose answer got lost is sent again only after a lookup hasn't found it. The first try
 * goes unanswered, and later ones look at the list before they post. The number of POST requests
 * is the measure.
 */
import { sentRequests, server } from '@/native/http/fake';
import { json, noAnswer } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { client } from './client';
import { createOnce } from './createOnce';
import { findMade, saysAll } from './findMade';

const PATH = '/api/things/';
const NOW = Date.parse('2027-01-05T12:00:00Z');
const body = { title: 'Legs', rest_s: 90 };
const ago = (minutes: number) => new Date(NOW - minutes * 60_000).toISOString();

/** Gives a function that sends the same thing each time. */
function createThing() {
  // Shared by all tries of one thing, since it remembers that an earlier one may have arrived.
  const once = createOnce();
  return () =>
    once(
      body,
      (options) => client.post(PATH, body, options),
      (since) => findMade(since, { path: PATH, isIt: saysAll(body) }),
    );
}

beforeEach(() => {
  startOver();
  // With the clock standing still, `since` equals NOW: `ago(0)` lies within the five minutes
  // allowed before it, `ago(60)` doesn't.
  jest.spyOn(Date, 'now').mockReturnValue(NOW);
});

it.each([
  ['has arrived', [{ id: 1, title: 'Legs', restS: '90', createdAt: ago(0) }], 1],
  ['has not', [{ id: 1, title: 'Arms', restS: 90, createdAt: ago(0) }], 2],
  ['is like something older', { results: [{ id: 1, title: 'Legs', rest_s: 90, created_at: ago(60) }] }, 2],
  ['can not be looked up', { detail: 'Not found.' }, 2],
])('sends what %s as often as it must', async (_, list, posts) => {
  const make = createThing();
  server.answer = noAnswer;
  await expect(make()).rejects.toThrow();
  await expect(make()).rejects.toThrow();
  server.answer = ({ method }) => (method === 'GET' ? json(list, 'detail' in list ? 404 : 200) : json({ id: 2 }));
  // The listed record has id 1 and a newly posted one id 2, so the id matches the number of POSTs.
  expect((await make()).data).toMatchObject({ id: posts });
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(posts);
});

it('sends nothing again while the server can not tell what has arrived', async () => {
  const make = createThing();
  server.answer = noAnswer;
  await expect(make()).rejects.toThrow();
  const sent = sentRequests.filter(({ method }) => method === 'POST').length;
  // Unlike the 404 above, a 503 leaves open whether the thing exists, so `findMade` rejects before
  // anything is posted.
  server.answer = () => json({ detail: 'Starting' }, 503);
  await expect(make()).rejects.toThrow();
  server.answer = () => json([{ id: 1, ...body, createdAt: ago(0) }]);
  expect((await make()).data).toMatchObject({ id: 1 });
  expect(sentRequests.filter(({ method }) => method === 'POST')).toHaveLength(sent);
});

/*
 * Tests the profile store with fakes for the server, the database behind the JSON cache, and the
 * files on the device. Most of it is about order: answers are held back and released by hand to
 * see which of several loads and changes ends up on the screen. The rest covers failures, the
 * address of a new picture, and a change of viewer while requests are open.
 */
import { downloads, storedFiles } from '@/native/files/fake';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer } from '@/native/http/types';
import { forgetDatabases, sqliteFailure } from '@/native/sqlite/fake';
import { settle } from '@/testing/answers';

import { cacheKeyForRequest, readJsonCache, writeJsonCache } from '../cache/jsonCache';
import { resetInMemoryAccountState } from '../session/viewer';
import { useProfileStore } from './store';

const profile = useProfileStore.getState;
const json = (body: object, status = 200): HttpAnswer => ({ status, body: JSON.stringify(body) });
/**
 * Throws instead of answering, as when there is no reception.
 */
const offline = () => {
  throw new NoAnswerError('network');
};

/** Answers wait until the test gives them, in any order. */
function answerLater() {
  // Grows by one with each request, so `answers[1]` replies to the second one sent. A test must
  // let a request go out, mostly with `settle`, before it uses its index.
  const waiting: ((answer: HttpAnswer) => void)[] = [];
  server.answer = () => new Promise((resolve) => waiting.push(resolve));
  return waiting;
}

beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'error').mockImplementation(() => {});
  sqliteFailure.onStatement = undefined;
  resetInMemoryAccountState();
  sentRequests.length = 0;
});

it('shows the kept profile while the server is out of reach', async () => {
  // Stored under the key that `loadMe` reads. The kept profile is shown because nothing has come
  // from the server yet; the failed request is logged and doesn't reject.
  await writeJsonCache(cacheKeyForRequest('/api/me/'), { username: 'ana', level: 3 });
  server.answer = offline;
  await profile().loadMe();
  expect(profile()).toMatchObject({ username: 'ana', level: 3, isLoading: false });
});

it('loads without a working cache', async () => {
  sqliteFailure.onStatement = new Error('disk');
  server.answer = () => json({ username: 'ana' });
  await profile().loadMe();
  expect(profile()).toMatchObject({ username: 'ana', isLoading: false });
});

it('shows the newer of two loads, whichever answer comes last', async () => {
  const answers = answerLater();
  const loads = [profile().loadMe(), profile().loadMe()];
  await settle();
  answers[1]!(json({ username: 'ana', followersCount: 2 }));
  await loads[1];
  // The older load answers last. Its number, 1, is below that of the load already shown, 2, so its
  // count of 1 is dropped.
  answers[0]!(json({ username: 'ana', followersCount: 1 }));
  await loads[0];
  expect(profile().followersCount).toBe(2);
});

// Request 0 is the load, 1 the change. The change raises `writes` while the load is open, so
// `fetchProfile` discards answer 0 with the old "Ana" and asks again, which is request 2.
it('asks again when a change was made during a load', async () => {
  const answers = answerLater();
  const load = profile().loadMe();
  await settle();
  const change = profile().updateProfile({ firstName: 'Anna' });
  await settle();
  answers[1]!(json({ username: 'ana', firstName: 'Anna' }));
  await change;
  answers[0]!(json({ username: 'ana', firstName: 'Ana' }));
  // Gives the repeated GET time to go out; before that there is no `answers[2]`.
  await settle();
  expect(profile().firstName).toBe('Anna');
  answers[2]!(json({ username: 'ana', firstName: 'Anna', level: 4 }));
  await load;
  expect(profile()).toMatchObject({ firstName: 'Anna', level: 4 });
});

it('takes the answer to a change, but for the level, and keeps it for a start without reception', async () => {
  server.answer = () => json({ username: 'ana', level: 5, followerCount: 12 });
  await profile().loadMe();
  // This answer has no level. Read plainly it would show as 0, so the store keeps its own 5, and
  // the kept answer is merged field by field for the same reason.
  server.answer = () => json({ username: 'ana', unitSystem: 'imperial', followerCount: 12 });
  await profile().updateProfile({ unitSystem: 'imperial' });
  expect(profile()).toMatchObject({ unitSystem: 'imperial', level: 5, followersCount: 0 });
  // The change doesn't wait for the cache to be written.
  await settle();
  await expect(readJsonCache(cacheKeyForRequest('/api/me/'))).resolves.toMatchObject({
    value: { username: 'ana', level: 5, unitSystem: 'imperial' },
  });
});

it('shows both of two quick changes, and sends none in the name of whoever signs in next', async () => {
  const answers = answerLater();
  const changes = [profile().updateProfile({ lastName: 'Lee' }), profile().updateProfile({ firstName: 'Ana' })];
  await settle();
  // Changes of the profile take turns, so the second is sent only after the first has its answer.
  expect(answers).toHaveLength(1);
  answers[0]!(json({ lastName: 'Lee' }));
  await settle();
  answers[1]!(json({ lastName: 'Lee', firstName: 'Ana' }));
  await Promise.all(changes);
  expect(profile()).toMatchObject({ lastName: 'Lee', firstName: 'Ana' });

  const later = [profile().updateProfile({ lastName: '' }), profile().updateProfile({ firstName: '' })];
  // Attached before the reset, so that the coming rejection already has a handler.
  const outcomes = Promise.allSettled(later);
  await settle();
  resetInMemoryAccountState();
  answers[2]!(json({ lastName: '' }));
  expect((await outcomes)[1]).toMatchObject({ status: 'rejected' });
  // The fourth change got its turn after the viewer was gone and was stopped before a request went
  // out.
  expect(answers).toHaveLength(3);
});

it('hands a refused change to the caller and keeps what was there', async () => {
  server.answer = () => json({ username: 'ana', country: 'AT' });
  await profile().loadMe();
  server.answer = () => json({ detail: 'No.' }, 400);
  await expect(profile().updateProfile({ country: 'XX' })).rejects.toMatchObject({ response: { status: 400 } });
  await expect(profile().uploadAvatar('file:///me.jpg')).rejects.toMatchObject({ response: { status: 400 } });
  // Unlike the two calls above, this one swallows the refusal.
  await profile().removeAvatar();
  expect(profile()).toMatchObject({ country: 'AT', isLoading: false });
});

it('sends a picture as a form and makes every view load it anew', async () => {
  // The store adds the time to the address, so a fixed clock makes the result "?t=1234".
  jest.spyOn(Date, 'now').mockReturnValue(1234);
  server.answer = () => json({ avatar_url: 'http://kavel.test/media/me.jpg' });
  await profile().uploadAvatar('file:///me.jpg');
  jest.mocked(Date.now).mockRestore();
  expect(profile().avatarUrl).toMatch(/\/media\/me\.jpg\?t=1234$/);
  expect(sentRequests[0]?.body).toEqual({
    parts: [{ name: 'avatar', file: { uri: 'file:///me.jpg', name: 'avatar.jpg', type: 'image/jpeg' } }],
  });
});

// The address already has a query, so the time is joined with "&". The later load brings the plain
// address again, and the store must recognise it and go on showing the one with the time.
it('shows the new picture under an address that the former one had, and forgets that one', async () => {
  const avatarUrl = 'http://localhost/media/ana.jpg?size=s';
  downloads.set(avatarUrl, { body: 'former' });
  server.answer = () => json({ username: 'ana', avatarUrl });
  await profile().loadMe();
  // The picture is fetched in the background after the profile is shown; its file must exist
  // before its key is read.
  await settle();
  const [former] = storedFiles.keys();
  await profile().uploadAvatar('file:///me.jpg');
  const shown = profile().avatarUrl!;
  expect(shown.startsWith(`${avatarUrl}&t=`)).toBe(true);
  expect(storedFiles.has(former!)).toBe(false);
  await profile().loadMe();
  expect(profile().avatarUrl).toBe(shown);
  // The last load may still be storing a picture. Clearing first would let that file land in the
  // next test, which counts on exactly one.
  await settle();
  storedFiles.clear();
});

it("keeps the viewer's picture on the device", async () => {
  const avatarUrl = 'http://localhost/media/ana.jpg';
  downloads.set(avatarUrl, { body: 'ana' });
  server.answer = () => json({ username: 'ana', avatarUrl });
  await profile().loadMe();
  await settle();
  expect(storedFiles.size).toBe(1);
});

it("never shows the former viewer's profile to the next one", async () => {
  const answers = answerLater();
  const load = profile().loadMe();
  const change = profile().updateProfile({ firstName: 'Ana' });
  await settle();
  resetInMemoryAccountState();
  for (const answer of answers) answer(json({ username: 'ana' }));
  await Promise.allSettled([load, change]);
  expect(profile()).toMatchObject({ username: null, isLoading: false });
  // The load doesn't ask again, though a change was made meanwhile: that request would go out for
  // the next viewer.
  expect(sentRequests).toHaveLength(2);
});

afterAll(forgetDatabases);

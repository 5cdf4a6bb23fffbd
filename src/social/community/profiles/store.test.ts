/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { getActiveViewerScope, resetInMemoryAccountState, setActiveViewerScope } from '@/core/session/viewer';
import { sentRequests, server } from '@/native/http/fake';
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { usePublicProfileStore } from './store';

// The app counts as active in every test here, and subscribe hands back an empty unsubscribe
// without ever calling its listener, so no change of lifecycle can set anything off halfway.
jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

// Leila's account is private, and Ben doesn't follow her.
const service = useService('ben');
/**
 * What the start functions return, called after each test so that its tracking and flushing don't
 * run on into the next one.
 */
let stop: (() => void)[] = [];
beforeEach(async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
});
afterEach(() => stop.forEach((end) => end()));

/**
 * Reads the state anew on each call. A result held in a variable would go on showing the state
 * from before the next change.
 */
const store = () => usePublicProfileStore.getState();
const profile = (username: string) => store().profiles.get(username)!;
const titles = (username: string) => profile(username).workouts.map(({ title }) => title);
/**
 * Looks at the profile in view, so a test has to load the person first. Without a user both values
 * are undefined.
 */
const following = () => [store().user?.followState, store().user?.followersCount];
const isSent = async () => {
  // Waits until the outbox is empty, then once more for what follows the last entry. An entry that
  // can't leave keeps this waiting.
  while (useSocialOutbox.getState().entries.length > 0) await settle();
  await settle();
};

it('keeps what belongs to each person apart, whichever answer comes first', async () => {
  const waiting = answerLater();
  // Four loads start in order, Ana's two and then Mia's two. Mia is asked for last, so she is the
  // one in view.
  const loads = ['ana', 'mia'].flatMap((name) => [store().loadUser(name), store().loadWorkouts(name)]);
  // The requests have to be out before answerFor can find them in the waiting list.
  await settle();
  const answerFor = (path: string, body: unknown) => waiting.find(({ url }) => url.endsWith(path))!.answer(body);
  answerFor('/mia/workouts/', [{ id: 2, title: 'Hers' }]);
  answerFor('/mia/', { id: 2, username: 'mia' });
  await settle();
  answerFor('/ana/workouts/', [{ id: 1, title: 'Mine' }]);
  answerFor('/ana/', { id: 1, username: 'ana' });
  await Promise.all(loads);
  expect([titles('ana'), titles('mia')]).toEqual([['Mine'], ['Hers']]);
  // Ana's answers came last, yet Mia stays: a load brings its person into view when it starts, not
  // when it is answered.
  expect([store().user?.username, store().workouts.length]).toEqual(['mia', 1]);

  // Back to Ana's page: hers shows before anybody has answered.
  void store().loadUser('ana');
  expect([store().user?.username, store().workouts[0]?.title]).toEqual(['ana', 'Mine']);
});

it('shows a follow on the page whose address spells the name in other letters', async () => {
  await store().loadUser('ANA');
  // Follows by the name in the answer, while the page stays filed under 'ANA'. The change has to
  // reach it there.
  await store().followUser(profile('ANA').user!.username);
  expect(profile('ANA').user!.followState).toBe('following');
  await isSent();
});

it('shows a follow from a list also when an older answer comes after it', async () => {
  // This first load is needed, because showUser passes over anybody whose page holds no user.
  await store().loadUser('mia');
  const waiting = answerLater();
  const load = store().loadUser('mia');
  await settle();
  // Comes while the second load is still waiting, so the 'none' that answers that load is the
  // older word and must not win.
  store().showUser({ username: 'mia', followState: 'following' });
  waiting[0]!.answer({ username: 'mia', followState: 'none' });
  await load;
  expect(profile('mia').user!.followState).toBe('following');
});

it('takes only an answer for a fact', async () => {
  await store().loadUser('ana');
  await store().loadWorkouts('ana');
  const before = titles('ana');
  // Without this, two empty lists would pass for titles that were kept.
  expect(before.length).toBeGreaterThan(0);
  // Silence and a 503 have to come out the same: Ana's page stays as it was, and Kofi, who was
  // never loaded, ends as 'failed' with no user.
  for (const answer of [noAnswer, () => json({}, 503)]) {
    server.answer = answer;
    await Promise.all([store().loadUser('ana'), store().loadWorkouts('ana'), store().loadUser('kofi')]);
    expect([profile('ana').user?.username, titles('ana')]).toEqual(['ana', before]);
    expect(profile('kofi')).toMatchObject({ user: null, userAnswer: 'failed', isLoadingUser: false });
  }
  expect(await store().loadExerciseById('1')).toBeUndefined();

  // A 404 is an answer, so it clears the user together with the workouts and details. The exercise
  // gives null now, where the 503 above gave undefined.
  server.answer = () => json({}, 404);
  await store().loadUser('ana');
  expect(profile('ana')).toMatchObject({ user: null, userAnswer: 'gone', workouts: [], workoutDetails: {} });
  expect(await store().loadExerciseById('1')).toBeNull();
});

it('shows after a restart without reception what the device keeps, and nothing that was lost', async () => {
  await store().loadUser('ana');
  await store().loadWorkouts('ana');
  const before = titles('ana');
  // The loads don't wait for the device to store their answers, so this gives it time before the
  // restart.
  await settle();
  // Empties the memory but not what the device keeps. The viewer is read first, since the reset
  // comes before the same viewer is set again, without the 'user:' prefix.
  const restart = () => {
    const viewer = getActiveViewerScope().replace('user:', '');
    resetInMemoryAccountState();
    setActiveViewerScope(viewer);
  };
  const load = () => Promise.all([store().loadUser('ana'), store().loadWorkouts('ana')]);

  restart();
  server.answer = noAnswer;
  await load();
  expect([store().user?.username, titles('ana')]).toEqual(['ana', before]);

  // A refusal also deletes the kept answers. After the second restart there is nothing to fall
  // back on, and the page says 'failed'.
  server.answer = () => json({}, 403);
  await load();
  restart();
  server.answer = noAnswer;
  await load();
  expect(store()).toMatchObject({ user: null, userAnswer: 'failed', workouts: [] });
});

it('asks a private account, and takes the request back', async () => {
  await store().loadUser('leila');
  const [, followers] = following();
  expect(store().user).toMatchObject({ followState: 'none', viewerCanViewContent: false });

  void store().followUser('leila');
  // Checked without awaiting the follow, as it has to show at once. A request leaves the number of
  // followers alone.
  expect(following()).toEqual(['requested', followers]);
  await isSent();
  await store().loadUser('leila');
  expect(following()).toEqual(['requested', followers]);

  void store().unfollowUser('leila');
  expect(following()).toEqual(['none', followers]);
  await isSent();
  // Asks the service directly, past the store, to prove that the withdrawal arrived there.
  expect((await (await service.askAs('ben'))('GET /api/users/leila/')).body.followState).toBe('none');
});

it('follows without reception, and leaves out what the server refuses', async () => {
  await store().loadUser('mia');
  const followers = store().user!.followersCount;
  server.answer = noAnswer;
  await store().followUser('mia');
  expect(following()).toEqual(['following', followers + 1]);
  // An answer that doesn't know of it yet.
  server.answer = (request) => (request.method === 'POST' ? noAnswer() : service.handle(request));
  // The answer still has the old count, and the waiting follow is laid over it: followers + 1, not
  // followers and not followers + 2.
  await store().loadUser('mia');
  expect(following()).toEqual(['following', followers + 1]);
  await store().unfollowUser('mia');
  // POST requests still get no answer here, yet the outbox has to become empty after the unfollow.
  await isSent();
  expect(following()).toEqual(['none', followers]);

  // The follow is refused for good, so it leaves the outbox and the count falls back from
  // followers + 1 to followers.
  server.answer = () => json({}, 404);
  await store().followUser('mia');
  await isSent();
  expect(following()).toEqual(['none', followers]);
});

it('sends the token to no other address than the one that is meant', async () => {
  server.answer = () => json({});
  // Emptied in place, because the array is shared with the fake that fills it.
  sentRequests.length = 0;
  await store().loadUser('../me');
  await store().loadWorkoutDetail('a/b', '../../me');
  await store().loadExerciseById('1/like');
  // Parsing a URL resolves real '..' segments: '/api/users/../me/' would come out as '/api/me/'.
  // With the slash encoded, each name stays one segment.
  expect(sentRequests.map(({ url }) => new URL(url).pathname)).toEqual([
    '/api/users/..%2Fme/',
    '/api/users/a%2Fb/workouts/..%2F..%2Fme/',
    '/api/exercises/1%2Flike/',
  ]);
});

/*
 * Drives the feed store through its own actions against a fake server, while connectivity tracking
 * and the outbox's auto flush run. A test scripts `server.answer`, refreshes so that clips are
 * there, taps, and compares the items the store then shows. What a tap changes is checked before
 * any answer has come; where the server's word matters, `isSent` is awaited first.
 */
import { startConnectivityTracking } from '@/core/connectivity';
import { defineAction } from '@/core/queue/defineAction';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { sentRequests, server } from '@/native/http/fake';
import { followSending, type FollowChange } from '@/social/follow';
import { answerLater, json, noAnswer, settle } from '@/testing/answers';
import { startOver } from '@/testing/startOver';

import { useFeedStore } from './store';

const store = () => useFeedStore.getState();
const ids = () => store().items.map(({ id }) => id);
const isSent = async () => {
  // Ends once no entry is left, whether the server took the change or refused it. An entry that
  // stays in the outbox keeps this looping, so `server.answer` must be able to answer before it is
  // called.
  while (useSocialOutbox.getState().entries.length > 0) await settle();
};

const rosa = { username: 'rosa', followState: 'none' };
/**
 * `more` is spread last and so wins over the defaults: `exercise(3, { createdByProfile: me })`
 * replaces rosa. With three likes and none of one's own, a like that only shows locally makes 4.
 */
const exercise = (id: string | number, more: object = {}) => ({
  id,
  name: `Exercise ${id}`,
  videoUrl: `/${id}.mp4`,
  likeCount: 3,
  likedByMe: false,
  createdByProfile: rosa,
  ...more,
});
/**
 * Carries the same id as the exercise of that number, so `exercise(1)` and `run(1)` can stand in
 * one list, and a like that went by the id alone would hit both.
 */
const run = (id: string | number) => ({
  ...exercise(id),
  feedKind: 'run_post',
  media: [{ id: 1, type: 'image', status: 'ready', imageUrl: '/1.jpg' }],
});
const pageOf = (results: object[], next: string | null = null) => json({ results, next });

let stop: (() => void)[] = [];
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.spyOn(console, 'error').mockImplementation(() => {});
  startOver();
  // Both hand back a function that ends them. Kept for `afterEach`, as otherwise the listeners of
  // one test would still be at work in the next.
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
});
afterEach(() => stop.forEach((end) => end()));

/** The clips stay as they are given; everything else is answered by `answer`. */
async function show(results: object[], answer: typeof server.answer = noAnswer) {
  // Stays in place after `show` has returned: likes and follows sent later in the test go to
  // `answer` too, and a further refresh gets the same results.
  server.answer = (request) => (request.url.includes('/feed/media/') ? pageOf(results) : answer(request));
  await store().refreshFeed();
}

it('keeps a like that waits over every answer, and leaves out a refused one', async () => {
  const clips = [exercise(1), run(1)];
  await show(clips);
  await store().toggleLike(store().items[0]!);
  await store().toggleLike(store().items[1]!);
  // The server still says 3 likes and none by the viewer, as it has answered neither like. Laid
  // over that, each waiting like gives 3 + 1 = 4.
  await store().refreshFeed();
  expect(store().items).toMatchObject([
    { likedByMe: true, likeCount: 4 },
    { likedByMe: true, likeCount: 4 },
  ]);

  // Forgets the requests made so far, so that the paths checked at the end belong to what is sent
  // from here on.
  sentRequests.length = 0;
  await show(clips, ({ url }) =>
    url.includes('/running/posts/') ? json({ detail: 'No' }, 403) : json({ likedByMe: true, likeCount: 9 }),
  );
  await isSent();
  // The accepted like takes the server's count, 9 and not 4. The refused one falls back to what
  // the feed gave, 3.
  expect(store().items).toMatchObject([
    { likedByMe: true, likeCount: 9 },
    { likedByMe: false, likeCount: 3 },
  ]);
  expect(sentRequests.map(({ url }) => new URL(url).pathname)).toEqual(
    expect.arrayContaining(['/api/exercises/1/like/', '/api/running/posts/1/like/']),
  );
});

it('follows somebody on all of their clips, and an unfollow on their page takes it back', async () => {
  // Follows from outside the store, as another page would. Its `change` leaves its own copy alone;
  // what the test looks at is whether the feed's clips take the change over.
  const onProfile = defineAction<FollowChange, unknown, object>('profile.follow', {
    change: (shown) => shown,
    ...followSending,
  });
  const me = { username: 'ana', isMe: true, followState: 'self' };
  const states = () => store().items.map(({ createdByProfile }) => createdByProfile?.followState);
  await show([exercise(1), run(2), exercise(3, { createdByProfile: me })]);

  // The viewer's own clip: `toggleFollow` returns before it queues anything, so the state stays
  // `self`.
  await store().toggleFollow('ana');
  await store().toggleFollow('rosa');
  expect(states()).toEqual(['following', 'following', 'self']);
  await onProfile({ username: 'rosa', desired: false, baseline: true });
  expect(states()).toEqual(['none', 'none', 'self']);

  await show([exercise(1), run(2)], () => json({ followState: 'requested' }));
  await isSent();
  await store().toggleFollow('rosa');
  await isSent();
  expect(states()).toEqual(['requested', 'requested']);
  // Asked for is as good as followed: the next tap takes it back.
  server.answer = noAnswer;
  await store().toggleFollow('rosa');
  expect(states()).toEqual(['none', 'none']);
});

it('keeps what was loaded below the first page, and draws nothing twice', async () => {
  const second = 'http://localhost/api/feed/media/?remaining=2';
  const third = 'http://localhost/api/feed/media/?remaining=1';
  // Clip 2 ends this page and begins the next, so it has to be left out once. `first` is read anew
  // at each request, which lets the test swap the page below.
  let first = pageOf([exercise(1), exercise(2)], second);
  server.answer = ({ url }) => (url === second ? pageOf([exercise(2), exercise(3)], third) : first);
  await store().refreshFeed();
  await store().loadMore();
  expect(ids()).toEqual(['1', '2', '3']);

  // Clip 0 has pushed 2 off the first page. The list must still keep 2 and 3, and go on from
  // `third` instead of loading the second page again.
  first = pageOf([exercise(0), exercise(1)], second);
  const before = store().items;
  await store().refreshFeed();
  expect(ids()).toEqual(['0', '1', '2', '3']);
  expect(store()).toMatchObject({ nextPage: third });
  // What is the same isn't drawn again.
  expect(store().items.slice(1)).toEqual(before);
  // Asks for the very same object, which `toEqual` above would not: an equal copy would pass
  // there.
  expect(store().items[1]).toBe(before[0]);
});

it('drops a next page of a list that has begun anew meanwhile', async () => {
  server.answer = () => pageOf([exercise(1)], 'http://localhost/old');
  await store().refreshFeed();
  const waiting = answerLater();
  const more = store().loadMore();
  const refresh = store().refreshFeed();
  // Waits until both requests are out. They were begun in this order, so 0 is the next page and 1
  // the refresh, which is answered first.
  while (waiting.length < 2) await settle();
  waiting[1]!.answer({ results: [exercise(8), exercise(9)], next: null });
  await refresh;
  waiting[0]!.answer({ results: [exercise(2)], next: null });
  await more;
  expect(ids()).toEqual(['8', '9']);
});

it('says that nothing could be loaded only while nothing is known', async () => {
  // For this one the device has kept nothing.
  startOver(2);
  server.answer = noAnswer;
  await store().refreshFeed();
  expect(store()).toMatchObject({ isKnown: false, error: 'Could not load posts. Pull to retry.' });
  // An empty list is an answer too: it makes the feed known, so the failure after it sets no
  // error.
  await show([]);
  expect(store()).toMatchObject({ isKnown: true, error: null });
  server.answer = noAnswer;
  await store().refreshFeed();
  expect(store()).toMatchObject({ error: null, refreshing: false });
});

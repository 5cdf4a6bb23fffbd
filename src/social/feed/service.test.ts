/** @jest-environment node */
import { startConnectivityTracking } from '@/core/connectivity';
import { useProfileStore } from '@/core/profile/store';
import { reloadOutboxForViewer, startOutboxAutoFlush, useSocialOutbox } from '@/core/queue/store';
import { resetInMemoryAccountState } from '@/core/session/viewer';
import { server } from '@/native/http/fake';
import type { HttpRequest } from '@/native/http/types';
import { useCommentStore } from '@/social/comments/store';
import { usePublicProfileStore } from '@/social/community/profiles/store';
import { json, noAnswer, settle } from '@/testing/answers';
import { useService } from '@/testing/useService';

import { findCard } from './feed';
import { useActivityFeedStore } from './store';

jest.mock('@/native/lifecycle', () => ({ lifecycle: { current: () => 'active', subscribe: () => () => {} } }));

const { handle, askAs } = useService('ana');

const store = () => useActivityFeedStore.getState();
const shown = (caption: string) => store().items.filter((card) => card.caption === caption);
const waiting = () => useSocialOutbox.getState().entries;
const isSent = async () => {
  while (waiting().length > 0) await settle();
};
const onServer = async (caption: string) => {
  const ask = await askAs('ana');
  const { body } = await ask('GET /api/running/feed/');
  return body.results.filter((card: { caption: string }) => card.caption === caption);
};
/** The server gets the request, and its answer is lost. */
const loseAnswer = async (request: HttpRequest) => {
  await handle(request);
  return noAnswer();
};

let stop: (() => void)[] = [];
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  stop = [startConnectivityTracking(), startOutboxAutoFlush()];
  await reloadOutboxForViewer();
});
afterEach(() => {
  jest.restoreAllMocks();
  stop.forEach((end) => end());
});

it('shows a post, its kudos and its new caption at once, and over each answer until the server has them', async () => {
  await store().createTextPost('First');
  await isSent();
  const { id } = shown('First')[0]!;
  server.answer = (request) => (request.method === 'GET' ? handle(request) : noAnswer());
  await store().toggleLike(id);
  await store().editCaption(id, 'Second');
  await store().refresh();
  expect(shown('Second')).toMatchObject([{ id, likedByMe: true, likeCount: 1 }]);

  server.answer = handle;
  await isSent();
  expect(await onServer('Second')).toMatchObject([{ id, likedByMe: true, likeCount: 1 }]);
  expect(shown('Second')).toMatchObject([{ id, likedByMe: true, likeCount: 1 }]);
});

it('never publishes a post that was deleted while it waited, even if it had arrived', async () => {
  server.answer = loseAnswer;
  await store().createTextPost('Too early');
  while (waiting()[0]?.status !== 'failed') await settle();
  expect(await onServer('Too early')).toHaveLength(1);
  await store().deletePost(shown('Too early')[0]!.id);
  expect(shown('Too early')).toEqual([]);

  server.answer = handle;
  await isSent();
  await store().refresh();
  expect(await onServer('Too early')).toEqual([]);
  expect(shown('Too early')).toEqual([]);
});

it('deletes a post that is on its way', async () => {
  let release = () => {};
  const mayAnswer = new Promise<void>((resolve) => (release = resolve));
  server.answer = async (request) => {
    const answer = await handle(request);
    await mayAnswer;
    return answer;
  };
  await store().createTextPost('On its way');
  while (waiting()[0]?.status !== 'sending') await settle();
  await store().deletePost(shown('On its way')[0]!.id);
  release();
  await isSent();
  expect(await onServer('On its way')).toEqual([]);
  expect(shown('On its way')).toEqual([]);
});

it('lets a caption that was edited on the way follow its post', async () => {
  let release = () => {};
  const mayAnswer = new Promise<void>((resolve) => (release = resolve));
  server.answer = async (request) => {
    const answer = await handle(request);
    await mayAnswer;
    return answer;
  };
  await store().createTextPost('Draft');
  while (waiting()[0]?.status !== 'sending') await settle();
  await store().editCaption(shown('Draft')[0]!.id, 'Final');
  expect(shown('Final')).toHaveLength(1);
  release();
  await isSent();
  expect(await onServer('Draft')).toEqual([]);
  expect(await onServer('Final')).toHaveLength(1);
  expect(shown('Final')).toHaveLength(1);
});

describe('on a server that knows no create again', () => {
  const forget = ({ body, ...request }: HttpRequest) =>
    handle({ ...request, body: typeof body === 'string' ? body.replace(/"clientId":"[^"]*"/, '"other":1') : body });

  it.each([
    ['is posted once', 'Hello', () => {}, ['Hello']],
    ['is edited', 'Helo', () => store().editCaption(shown('Helo')[0]!.id, 'Hello!'), ['Hello!']],
    ['is deleted', 'Bye', () => store().deletePost(shown('Bye')[0]!.id), []],
  ])('what is on its way or has lost its answer %s', async (_, caption, change, left) => {
    const feed = async () => (await Promise.all([...left, caption].map(onServer))).flat();
    for (const isLost of [false, true]) {
      let release = () => {};
      const mayAnswer = new Promise<void>((resolve) => (release = resolve));
      server.answer = async (request) => {
        const answer = await forget(request);
        if (isLost) return noAnswer();
        await mayAnswer;
        return answer;
      };
      await store().createTextPost(caption);
      while (waiting()[0]?.status !== (isLost ? 'failed' : 'sending')) await settle();
      await settle();
      // Without reception for a while.
      const now = Date.now.bind(Date);
      const clock = jest.spyOn(Date, 'now').mockImplementation(() => now() + (isLost ? 10 * 60_000 : 0));
      await change();
      server.answer = forget;
      release();
      await isSent();
      const posts = new Map((await feed()).map((post: { id: string }) => [post.id, post]));
      expect([...posts.values()]).toMatchObject(left.map((text) => ({ caption: text })));
      for (const id of posts.keys()) await (await askAs('ana'))(`DELETE /api/running/posts/${id}/`);
      await store().refresh();
      clock.mockRestore();
    }
  });
});

it('shows a post once whose answer was lost, and deletes that one', async () => {
  server.answer = loseAnswer;
  await store().createTextPost('Once');
  while (waiting()[0]?.status !== 'failed') await settle();
  server.answer = (request) => (request.method === 'GET' ? handle(request) : noAnswer());
  await store().refresh();
  expect(shown('Once')).toHaveLength(1);
  expect(shown('Once')[0]!.pending).toBeUndefined();
  await store().editCaption(shown('Once')[0]!.id, 'Once more');
  await store().refresh();
  expect([shown('Once').length, shown('Once more').length]).toEqual([0, 1]);
  await store().deletePost(shown('Once more')[0]!.id);
  expect(shown('Once more')).toEqual([]);

  server.answer = handle;
  await isSent();
  await store().refresh();
  expect([...shown('Once'), ...shown('Once more')]).toEqual([]);
});

it('keeps a refused post with its reason until the person decides', async () => {
  server.answer = ({ method }) => (method === 'POST' ? json({ detail: 'Too long.' }, 400) : noAnswer());
  await store().createTextPost('Refused');
  while (waiting()[0]?.status !== 'failed') await settle();
  expect(shown('Refused')).toMatchObject([{ pending: true, failure: 'Too long.' }]);

  server.answer = handle;
  await store().tryPostAgain(shown('Refused')[0]!.id);
  while (shown('Refused')[0]?.pending) await settle();
  expect(await onServer('Refused')).toHaveLength(1);
});

it('shows comments that wait, whatever the server answers meanwhile', async () => {
  await useProfileStore.getState().loadMe();
  await store().createTextPost('Questions?');
  await isSent();
  const { id } = shown('Questions?')[0]!;
  server.answer = (request) => (request.method === 'GET' ? handle(request) : noAnswer());
  await useCommentStore.getState().createComment('run_post', id, 'Where was that?');
  store().setCommentCount(id, 1);
  await store().refresh();
  expect(shown('Questions?')).toMatchObject([{ commentCount: 1, latestComment: { body: 'Where was that?' } }]);

  // With the connection the comment leaves and the feed is asked for, which may count it already.
  let release = () => {};
  const mayAnswer = new Promise<void>((resolve) => (release = resolve));
  server.answer = async (request) => {
    if (request.url.endsWith('/feed/')) await mayAnswer;
    return handle(request);
  };
  const refreshing = store().refresh();
  await isSent();
  expect(shown('Questions?')).toMatchObject([{ commentCount: 1 }]);
  release();
  await refreshing;
  expect(shown('Questions?')).toMatchObject([{ commentCount: 1 }]);

  const comments = useCommentStore.getState();
  await comments.loadComments('run_post', id);
  const [first] = useCommentStore.getState().threads[`run_post:${id}`]!.items;
  await comments.createReply(first!, 'At the lake.');
  await isSent();
  const deleting = comments.deleteComment(useCommentStore.getState().threads[`run_post:${id}`]!.items[0]!);
  expect(shown('Questions?')).toMatchObject([{ commentCount: 0, latestComment: null }]);
  await deleting;
  await isSent();
  expect(shown('Questions?')).toMatchObject([{ commentCount: 0, latestComment: null }]);
});

it('loses the posts of whoever isn’t followed any more, as far as it is loaded', async () => {
  await store().refresh();
  await store().loadMore();
  const authors = () => new Set(store().items.map(({ username }) => username));
  expect(authors()).toContain('ben');
  server.answer = (request) => (request.method === 'GET' ? handle(request) : noAnswer());
  await usePublicProfileStore.getState().unfollowUser('BEN');
  expect(authors()).not.toContain('ben');
  server.answer = handle;
  await isSent();
  await store().refresh();
  expect(authors()).not.toContain('ben');
  await usePublicProfileStore.getState().followUser('ben');
  await isSent();
});

it('opens a post that the loaded feed doesn’t reach, and says what became of it', async () => {
  const ana = await askAs('ana');
  const { id } = (await ana('POST /api/running/posts/', { caption: 'Long ago' })).body.post;
  const opened = () => findCard(store(), id);
  const isFeed = ({ url }: HttpRequest) => new URL(url).pathname === '/api/running/feed/';
  server.answer = (request) => (isFeed(request) ? json({ results: [], nextOffset: null }) : handle(request));
  expect(await store().loadPost(id)).toBe('known');
  await store().toggleLike(id);
  store().setCommentCount(id, 3);
  await isSent();
  expect(opened()).toMatchObject({ caption: 'Long ago', likeCount: 1 });
  expect(store().items).toEqual([]);

  await ana(`DELETE /api/running/posts/${id}/`);
  expect([await store().loadPost(id), opened()]).toEqual(['gone', undefined]);
  jest.spyOn(console, 'error').mockImplementation(() => {});
  server.answer = noAnswer;
  expect([await store().loadPost(id), opened()]).toEqual(['unanswered', undefined]);
});

it.each([
  ['a refusal', json({ detail: 'Not found.' }, 404)],
  ['a page', { status: 404, body: '<h1>Not Found</h1>' }],
  ['another method', json(null, 405)],
])('opens a post where its address gives %s, and believes only the feed that it is gone', async (_, noAddress) => {
  const ana = await askAs('ana');
  const post = async (caption: string) => (await ana('POST /api/running/posts/', { caption })).body.post.id as string;
  const [older, newer] = [await post('Older'), await post('Newer')];
  server.answer = (request) => (/\/posts\/[^/]+\/$/.test(request.url) ? noAddress : handle(request));
  await store().refresh();
  for (const id of [newer, older, newer]) expect(await store().loadPost(id)).toBe('known');
  await ana(`DELETE /api/running/posts/${newer}/`);
  expect([await store().loadPost(newer), findCard(store(), newer)]).toEqual(['gone', undefined]);
  expect(await store().loadPost(older)).toBe('known');
});

it('opens a post without reception that the device has kept with the feed', async () => {
  const ana = await askAs('ana');
  const { id } = (await ana('POST /api/running/posts/', { caption: 'Kept', publish: true })).body.post;
  await store().refresh();
  resetInMemoryAccountState();
  jest.spyOn(console, 'error').mockImplementation(() => {});
  server.answer = noAnswer;
  expect([await store().loadPost(id), findCard(store(), id)]).toMatchObject(['known', { caption: 'Kept' }]);
});

it('drops a post that was deleted elsewhere as soon as somebody likes it or changes its caption', async () => {
  const ana = await askAs('ana');
  for (const change of [(id: string) => store().toggleLike(id), (id: string) => store().editCaption(id, 'After')]) {
    const { id } = (await ana('POST /api/running/posts/', { caption: 'Before' })).body.post;
    await store().refresh();
    await ana(`DELETE /api/running/posts/${id}/`);
    await change(id);
    await isSent();
    expect(findCard(store(), id)).toBeUndefined();
  }
});

it('brings back a post whose deletion is refused, with the reason, until it is tried again', async () => {
  const ana = await askAs('ana');
  const { id } = (await ana('POST /api/running/posts/', { caption: 'Pinned' })).body.post;
  await store().refresh();
  server.answer = ({ method }) => (method === 'DELETE' ? json({ detail: 'It is pinned.' }, 403) : noAnswer());
  await store().deletePost(id);
  while (waiting()[0]?.status !== 'failed') await settle();
  expect(shown('Pinned')).toHaveLength(1);
  expect(waiting()).toMatchObject([{ lastError: 'It is pinned.' }]);

  server.answer = handle;
  await store().deletePost(id);
  await isSent();
  expect([shown('Pinned'), await onServer('Pinned')]).toEqual([[], []]);
});

it('keeps a refused caption with its reason, and shows the one that holds', async () => {
  await store().createTextPost('Before');
  await isSent();
  const { id } = shown('Before')[0]!;
  server.answer = ({ method }) => (method === 'PATCH' ? json({ detail: 'Too long.' }, 400) : noAnswer());
  await store().editCaption(id, 'After');
  while (waiting()[0]?.status !== 'failed') await settle();
  expect(shown('Before')).toHaveLength(1);
  expect(waiting()).toMatchObject([{ lastError: 'Too long.', payload: { caption: 'After' } }]);

  server.answer = handle;
  await store().deletePost(id);
  await isSent();
});

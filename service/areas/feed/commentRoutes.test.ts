/** @jest-environment node */
import { testService, type TestService } from '../../testService';

interface News {
  type: string;
  actor: { username: string };
  data: Record<string, string>;
}

let service: TestService;
let ana: Awaited<ReturnType<TestService['askAs']>>;
let ben: typeof ana;
let coach: typeof ana;
let postId: string;
beforeAll(async () => {
  service = await testService();
  [ana, ben, coach] = await Promise.all([service.askAs('ana'), service.askAs('ben'), service.askAs('coach')]);
});
afterAll(() => service.stop());
// A fresh post for each test keeps comment counts and news apart, as the helpers below look only
// at what belongs to `postId`.
beforeEach(async () => {
  const { body } = await ana('POST /api/running/posts/', { caption: 'Sunday?', publish: true });
  postId = body.post.id;
});

/**
 * The random `clientId` makes each call a new comment, even with the same words. A test that wants
 * a repeated create passes its own.
 */
const comment = async (ask: typeof ana, body: string, clientId = `local:${Math.random()}`) =>
  (await ask('POST /api/comments/', { targetType: 'run_post', targetId: postId, body, clientId })).body;
const answer = async (ask: typeof ana, parentId: string, body: string, clientId = `local:${Math.random()}`) =>
  (await ask(`POST /api/comments/${parentId}/replies/`, { body, clientId })).body;
/**
 * Without an argument it asks as a visitor who isn't signed in.
 */
const listed = async (ask = service.ask) =>
  (await ask(`GET /api/comments/?targetType=run_post&targetId=${postId}`)).body.results;
const postOf = async (ask: typeof ana) =>
  (await ask('GET /api/running/feed/')).body.results.find(({ id }: { id: string }) => id === postId);
/**
 * Reduces each notice about the current post to its type, who caused it and the comment concerned,
 * in the order the service lists them.
 */
const newsFor = async (ask: typeof ana) =>
  (await ask('GET /api/notifications/')).body.results
    .filter(({ targetId }: { targetId: string }) => targetId === postId)
    .map(({ type, actor, data }: News) => [type, actor.username, data.comment_id]);

test('a comment that is sent twice is one, with its answers in its count and in that of the post', async () => {
  const first = await comment(ben, 'Me!', 'local:me');
  expect(await comment(ben, 'Me!', 'local:me')).toEqual(first);
  const second = await comment(coach, 'If it is before eight.');
  // Both rounds carry the same `clientId`, so they leave one reply. With Ben's that makes two.
  for (let time = 0; time < 2; time += 1) await answer(ana, second.id, 'It is.', 'local:it-is');
  await answer(ben, second.id, 'Oh no.');

  // Newest first, and only the comments themselves: the replies show in `replyCount` but not in
  // this list.
  expect(await listed()).toMatchObject([
    { id: second.id, replyCount: 2, author: { username: 'coach' }, viewerCanDelete: false },
    { id: first.id, replyCount: 0 },
  ]);
  const replies = (await service.ask(`GET /api/comments/${second.id}/replies/`)).body.results;
  expect(replies).toMatchObject([{ body: 'It is.', parentId: second.id }, { body: 'Oh no.' }]);
  expect((await service.ask(`GET /api/comments/${replies[0].id}/`)).body.parent_id).toBe(second.id);
  // Four are two comments and two replies. A reply can be the latest comment too, as Ben's is
  // here.
  expect(await postOf(ana)).toMatchObject({ commentCount: 4, latestComment: { username: 'ben', body: 'Oh no.' } });

  // The second round meets a comment that is already deleted and must get the same 204. Both
  // replies go with the comment, so the count of the post falls from four to one.
  for (let time = 0; time < 2; time += 1) {
    expect((await coach(`DELETE /api/comments/${second.id}/`)).status).toBe(204);
  }
  expect(await postOf(ana)).toMatchObject({ commentCount: 1, latestComment: { body: 'Me!' } });
});

test('a deleted comment stays deleted when its create comes once more', async () => {
  const { id } = await comment(ben, 'Wrong post', 'local:wrong');
  await ben(`DELETE /api/comments/${id}/`);
  // The repeated create finds the deleted row by its author and `clientId` and returns it with its
  // emptied text, instead of inserting another.
  expect(await comment(ben, 'Wrong post', 'local:wrong')).toMatchObject({ id, status: 'deleted', body: '' });
  expect(await listed()).toEqual([]);
});

test('its author and the owner of the post can delete a comment, and nobody else', async () => {
  const { id } = await comment(ben, 'Hm');
  const ofAna = await comment(ana, 'Hm?');
  // Coach neither wrote the comment nor owns the post, and Ben didn't write Ana's. Ana may delete
  // Ben's because the post is hers.
  expect((await coach(`DELETE /api/comments/${id}/`)).status).toBe(403);
  expect((await ben(`DELETE /api/comments/${ofAna.id}/`)).status).toBe(403);
  expect((await ana(`DELETE /api/comments/${id}/`)).status).toBe(204);
  expect(
    (await service.ask('POST /api/comments/', { targetType: 'run_post', targetId: postId, body: 'Hi' })).status,
  ).toBe(401);
});

test('everybody concerned hears of a comment, once and never of their own', async () => {
  const first = await comment(ben, 'Ask @coach, @ana and @nobody.');
  // Ana owns the post and is also mentioned, yet she gets a single notice, the mention. The name
  // that belongs to nobody does not stop the others from being told.
  expect(await newsFor(ana)).toEqual([['comment_mention', 'ben', first.id]]);
  expect(await newsFor(coach)).toEqual([['comment_mention', 'ben', first.id]]);
  expect(await newsFor(ben)).toEqual([]);

  const reply = await answer(coach, first.id, 'Eight sharp, @ben.');
  expect(await newsFor(ben)).toEqual([['comment_reply', 'coach', reply.id]]);
  // Ana isn't named in the reply, so as the owner of the post she gets a plain `comment` notice,
  // listed ahead of the older mention.
  expect((await newsFor(ana))[0]).toEqual(['comment', 'coach', reply.id]);

  // Ana likes, takes it back and likes twice more, and coach likes the reply too. Coach still has
  // just two notices: the earlier mention and one like.
  for (const method of ['POST', 'DELETE', 'POST', 'POST']) await ana(`${method} /api/comments/${reply.id}/like/`);
  await coach(`POST /api/comments/${reply.id}/like/`);
  expect((await newsFor(coach))[0]).toEqual(['comment_like', 'ana', reply.id]);
  expect(await newsFor(coach)).toHaveLength(2);
});

test('whoever may not see a post is not called to it', async () => {
  const { body } = await ben('POST /api/running/posts/', { caption: 'Private', publish: true });
  const about = { targetType: 'run_post', targetId: body.post.id };
  // Counts all notices, whoever they are for. Ben writes under his own post and names only Mia,
  // who may not see it, so not one may be added.
  const count = service.data.table({ name: 'notifications', makeId: String }).all().length;
  await ben('POST /api/comments/', { ...about, body: '@mia look' });
  expect(service.data.table({ name: 'notifications', makeId: String }).all()).toHaveLength(count);
});

/** @jest-environment node */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';

import { testService, type TestService } from '../../testService';

/**
 * A real picture from the demo, since the upload goes through the same storing as any other.
 */
const photo = join(__dirname, '../../demo/media/exercises/jumping-jack/thumb.jpg');

let service: TestService;
let ana: Awaited<ReturnType<TestService['askAs']>>;
let ben: typeof ana;
let coach: typeof ana;
beforeAll(async () => {
  service = await testService();
  [ana, ben, coach] = await Promise.all([service.askAs('ana'), service.askAs('ben'), service.askAs('coach')]);
});
afterAll(() => service.stop());

/**
 * The clientId comes from the caption, so the same person saying the same thing twice gets the
 * first post back. Give each test its own captions.
 */
const say = async (ask: typeof ana, caption: string, clientId = `local:${caption}`) =>
  (await ask('POST /api/running/posts/', { caption, publish: true, clientId })).body.post;
const feedOf = async (ask: typeof ana, query = '') => (await ask(`GET /api/running/feed/${query}`)).body;
const captionsFor = async (ask: typeof ana) =>
  (await feedOf(ask)).results.map(({ caption }: { caption: string }) => caption);
const upload = async (postId: string, clientId: string) => {
  const form = new FormData();
  form.append('type', 'image');
  form.append('clientId', clientId);
  form.append('file', new Blob([await readFile(photo)]), 'photo.jpg');
  return ana(`POST /api/running/posts/${postId}/media/`, form);
};
/**
 * The folder may not exist before the first photo is kept, which counts as no photos.
 */
const photosKept = () => readdir(join(service.dataDir, 'uploads/photos')).catch(() => []);
/** Files are deleted after the answer. */
const areOnlyKept = async (photos: string[]) => {
  // Looks again every 20 ms. If a file is never deleted, this runs until the test times out.
  while ((await photosKept()).length > photos.length) await new Promise((resolve) => setTimeout(resolve, 20));
  expect(await photosKept()).toEqual(photos);
};

test('a post with a photo that is sent again after a lost answer stays one', async () => {
  // Create, upload and publish with the same ids each time, as a phone does that never got the
  // answer.
  const attempt = async () => {
    const create = { caption: 'Forest', publish: false, clientId: 'local:forest' };
    const { postId } = (await ana('POST /api/running/posts/', create)).body;
    expect((await upload(postId, 'a')).status).toBe(204);
    return (await ana(`POST /api/running/posts/${postId}/publish/`)).body.post;
  };
  const first = await attempt();
  expect(first).toMatchObject({ kind: 'text', runId: null, caption: 'Forest', media: [{ status: 'ready' }] });
  // The second create finds the first post by its clientId, the upload finds medium a there
  // already, and publishing without a draft changes nothing.
  expect(await attempt()).toEqual(first);
  expect((await captionsFor(ben)).filter((caption: string) => caption === 'Forest')).toHaveLength(1);
  // The second upload's copy is deleted before its answer, so there is no need to wait here.
  expect(await photosKept()).toHaveLength(1);
});

test('a deleted post stays deleted when its create comes once more, and takes its photos with it', async () => {
  const create = { caption: 'Oops', publish: false, clientId: 'local:oops' };
  const { postId } = (await ana('POST /api/running/posts/', create)).body;
  // The test before leaves a photo behind, so the comparison is with this list and not with an
  // empty one.
  const photosBefore = await photosKept();
  await upload(postId, 'a');
  await ana(`POST /api/running/posts/${postId}/publish/`);
  await ben(`POST /api/running/posts/${postId}/like/`);
  // The second time the post is deleted already, and the answer is still 204.
  for (let time = 0; time < 2; time += 1) {
    expect((await ana(`DELETE /api/running/posts/${postId}/`)).status).toBe(204);
  }
  await areOnlyKept(photosBefore);

  // The emptied post is still found by its clientId, so no new one is made. The late upload and
  // publish below are answered as if all were well, but attach and show nothing.
  expect((await ana('POST /api/running/posts/', create)).body).toEqual({ postId });
  expect((await upload(postId, 'a')).status).toBe(204);
  expect((await ana(`POST /api/running/posts/${postId}/publish/`)).body.post).toMatchObject({
    id: postId,
    caption: '',
  });
  expect((await ana('POST /api/running/posts/', { ...create, publish: true })).body.post.id).toBe(postId);
  expect(await captionsFor(ana)).not.toContain('Oops');
  await areOnlyKept(photosBefore);
});

test('kudos count once, are answered with the post, and tell its author once', async () => {
  const { id } = await say(ana, 'Who is up for Sunday?');
  const told = async () =>
    (await ana('GET /api/notifications/')).body.results.filter(({ targetId }: { targetId: string }) => targetId === id);
  // Covers a repeated like, a repeated removal and a like given again; after each the count is 1
  // or 0, and after all five ana has one notification.
  for (const method of ['POST', 'POST', 'DELETE', 'DELETE', 'POST']) {
    const { body } = await ben(`${method} /api/running/posts/${id}/like/`);
    expect(body).toMatchObject({ id, likedByMe: method === 'POST', likeCount: method === 'POST' ? 1 : 0 });
  }
  // Kudos to one's own post count, as the list of likers shows, but bring no notification.
  await ana(`POST /api/running/posts/${id}/like/`);
  expect(await told()).toMatchObject([{ type: 'kudos', actor: { username: 'ben' }, targetId: id }]);
  const { results, nextOffset } = (await coach(`GET /api/running/posts/${id}/likers/?offset=0`)).body;
  expect(results).toMatchObject([{ username: 'ben', firstName: 'Ben', level: 6 }, { username: 'ana' }]);
  // Two likers fit on a page of 20, so no next page is offered.
  expect(nextOffset).toBeNull();
});

test('only its author changes or deletes a post', async () => {
  const { id } = await say(ana, 'Mine');
  // Answered as if the post didn't exist, the same as for an unknown id.
  expect((await ben(`PATCH /api/running/posts/${id}/caption/`, { caption: 'His' })).status).toBe(404);
  expect((await ben(`DELETE /api/running/posts/${id}/`)).status).toBe(404);
  // A published post may lose its caption, although one can't be created and published at once
  // without any.
  expect((await ana(`PATCH /api/running/posts/${id}/caption/`, { caption: '' })).body).toMatchObject({ caption: '' });
});

test('posts of a private account reach only those whom it accepted', async () => {
  const { id } = await say(ben, 'Between us');
  expect(await captionsFor(ana)).toContain('Between us');
  // Sent without signing in. The route allows that, so the refusal comes from the post's privacy
  // and not from a missing sign-in.
  const jonas = await service.app.inject({ url: `/api/running/posts/${id}/likers/` });
  expect(jonas.statusCode).toBe(404);
  expect((await service.ask(`GET /api/running/posts/${id}/`)).status).toBe(404);
  expect((await ana(`GET /api/running/posts/${id}/`)).body).toMatchObject({ id, caption: 'Between us', isMine: false });
  const about = `targetType=run_post&targetId=${id}`;
  // The comments follow the post: whoever can't see it can't read them either.
  expect((await service.ask(`GET /api/comments/?${about}`)).status).toBe(404);
  expect((await ana(`GET /api/comments/?${about}`)).status).toBe(200);
});

test('pages lead through all posts, also while new ones come in', async () => {
  // At 20 to a page, 45 posts take three pages at least.
  for (let count = 0; count < 45; count += 1) await say(coach, `Tip ${count}`);
  const seen: string[] = [];
  for (let offset = 0; offset !== null;) {
    const { nextOffset, results } = await feedOf(coach, `?offset=${offset}&hide=run,achievement`);
    seen.push(...results.map(({ caption }: { caption: string }) => caption));
    // A new post on top moves the others down by one, so the next page starts with one that was
    // seen before. Repeats are therefore allowed, and the check below is only that no tip is
    // missing.
    if (offset === 0) await say(ana, 'Meanwhile');
    offset = nextOffset;
  }
  for (let count = 0; count < 45; count += 1) expect(seen).toContain(`Tip ${count}`);
});

/** @jest-environment node */
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';

import { dayOf, now } from '../../clock';
import { testService, testWithFfmpeg, type TestService } from '../../testService';

const photo = join(__dirname, '../../demo/media/exercises/jumping-jack/thumb.jpg');

let service: TestService;
let ana: Awaited<ReturnType<TestService['askAs']>>;
let ben: typeof ana;
let runId: string;
// Each test gets a service of its own, so posts shared or runs deleted in one test don't reach the
// next.
beforeEach(async () => {
  service = await testService();
  [ana, ben] = await Promise.all([service.askAs('ana'), service.askAs('ben')]);
  const { body } = await ana('GET /api/running/runs/');
  // Takes a run with more than one route point and more than one split, so that hiding the map and
  // the splits later empties something that was there.
  runId = body.find((run: { route: unknown[]; splits: unknown[] }) => run.route.length > 1 && run.splits.length > 1).id;
});
afterEach(() => service.stop());

const feedOf = async (ask: typeof ana) => (await ask('GET /api/running/feed/')).body.results;
const postsOf = async (ask: typeof ana) =>
  (await feedOf(ask)).filter((post: { runId: string }) => post.runId === runId);
const share = (body: object) => ana(`POST /api/running/runs/${runId}/share/`, body);
/**
 * Sending the same `clientId` twice plays a phone that repeats one photo. Another `file` puts
 * different bytes under the same name, photo.jpg, so the name gives no reason to refuse it.
 */
const upload = async (postId: string, clientId: string, file = photo) => {
  const form = new FormData();
  form.append('type', 'image');
  form.append('clientId', clientId);
  form.append('file', new Blob([await readFile(file)]), 'photo.jpg');
  return ana(`POST /api/running/posts/${postId}/media/`, form);
};

test('a run has one post, which shows what its runner chose', async () => {
  const { body } = await share({ caption: 'Windy' });
  expect(body.post).toMatchObject({
    kind: 'run',
    runId,
    caption: 'Windy',
    isMine: true,
    mapPreview: { status: 'pending' },
  });
  expect(body.post.route.length).toBeGreaterThan(1);

  // Shares the same run again with other choices: the post keeps its id, while caption, route,
  // splits and map preview follow the newer request. The keys in snake case are read like those in
  // camel case.
  await share({ caption: 'Calm', show_map: false, show_splits: false });
  const [post, ...others] = await postsOf(ana);
  expect(others).toEqual([]);
  expect(post).toMatchObject({ id: body.post.id, caption: 'Calm', route: [], splits: [], mapPreview: null });
});

test('of two runs on a day, the second has no record that it did not set', async () => {
  const date = dayOf(now());
  const records = [];
  // The order matters: 30 km is shared first and sets the record, so the 25 km of the same day
  // finds a longer run before it and gets an empty list.
  for (const distanceM of [30_000, 25_000]) {
    const { id } = (await ana('POST /api/running/runs/', { date, distanceM, durationS: 12_000, runType: 'long' })).body;
    records.push((await ana(`POST /api/running/runs/${id}/share/`, {})).body.post.prKinds);
  }
  expect(records).toEqual([['longest_run'], []]);
});

test("nobody shares another's run or adds to their post", async () => {
  // Ben gets the same 404 as for a run that doesn't exist, so the answer doesn't tell him that
  // there is one.
  expect((await ben(`POST /api/running/runs/${runId}/share/`, {})).status).toBe(404);
  const { postId } = (await ana(`POST /api/running/runs/${runId}/share/draft/`, {})).body;
  expect((await ben(`POST /api/running/posts/${postId}/publish/`)).status).toBe(404);
});

test('a share that is repeated after a lost answer has its photos once, and no file is left over', async () => {
  // One attempt opens a draft and sends three files under two ids. The repeated 'b' is answered
  // with 204 like the first, since a phone has to take it for a success.
  const attempt = async () => {
    const { postId } = (await ana(`POST /api/running/runs/${runId}/share/draft/`, { caption: 'Photos' })).body;
    for (const clientId of ['a', 'b', 'b']) expect((await upload(postId, clientId)).status).toBe(204);
    return postId;
  };
  // This post is public before the draft is opened, which lets the test see that caption and media
  // stay unchanged until the draft is published.
  await share({ caption: 'Calm' });
  await attempt();
  // Until then others see the post as it was.
  expect((await postsOf(ana))[0]).toMatchObject({ caption: 'Calm', media: [] });
  const postId = await attempt();
  // Publishing twice has to give the same answer, because the first one may have been lost on its
  // way to the phone.
  for (let time = 0; time < 2; time += 1) {
    const { body } = await ana(`POST /api/running/posts/${postId}/publish/`);
    expect(body.post).toMatchObject({ caption: 'Photos', media: [{ order: 0 }, { order: 1, status: 'ready' }] });
  }
  const { media } = (await postsOf(ana))[0];
  // The card holds a full URL, whereas `inject` calls the app without a network, so the path is
  // enough.
  const { statusCode, headers } = await service.app.inject({ url: new URL(media[0].imageUrl).pathname });
  expect([statusCode, headers['content-type']]).toEqual([200, 'image/jpeg']);
  // Two attempts with three uploads each sent six files; the two ids 'a' and 'b' leave two.
  // Nothing may stay behind among the incoming ones.
  expect(await readdir(join(service.dataDir, 'uploads/photos'))).toHaveLength(2);
  expect(await readdir(join(service.dataDir, 'uploads/incoming'))).toEqual([]);
});

test('a file that is no photo is refused', async () => {
  const { postId } = (await ana(`POST /api/running/runs/${runId}/share/draft/`, {})).body;
  // Sends this source file in place of a picture.
  expect((await upload(postId, 'c', __filename)).status).toBe(400);
});

testWithFfmpeg('a video is made ready for phones', async () => {
  const { postId } = (await ana(`POST /api/running/runs/${runId}/share/draft/`, {})).body;
  const form = new FormData();
  form.append('type', 'video');
  form.append('clientId', 'film');
  // Form fields travel as text; the card below has the duration as the number 10800.
  form.append('durationMs', '10800');
  form.append('video', new Blob([await readFile(photo.replace('thumb.jpg', 'video.mp4'))]), 'video.mp4');
  await ana(`POST /api/running/posts/${postId}/media/`, form);
  await ana(`POST /api/running/posts/${postId}/publish/`);
  // The video may still be in the works after publishing, so this asks again every 100 ms. It ends
  // on 'ready', and a 'failed' stops the test at once instead of going round for ever.
  for (;;) {
    const [medium] = (await postsOf(ana))[0].media;
    if (medium.status === 'ready') {
      expect(medium).toMatchObject({ type: 'video', hlsReady: true, durationMs: 10800 });
      break;
    }
    expect(medium.status).not.toBe('failed');
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
});

test('a deleted run takes its post with it, a run that is no longer shared stays', async () => {
  const { status } = await ana(`DELETE /api/running/runs/${runId}/share/`);
  expect([status, await postsOf(ana)]).toEqual([204, []]);
  // Nothing is shared any more, and the answer is 204 again: a repeated delete counts as done.
  expect((await ana(`DELETE /api/running/runs/${runId}/share/`)).status).toBe(204);

  const again = { caption: 'Once more', clientId: 'local:again' };
  const { id } = (await share(again)).body.post;
  // The `clientId` still leads to the deleted post, so the late repeat gets the old id back and
  // the post stays off the feed.
  await ana(`DELETE /api/running/posts/${id}/`);
  // The share had got no answer, and comes once more.
  expect([(await share(again)).body.post.id, await postsOf(ana)]).toEqual([id, []]);

  // Without that `clientId` it is a new share, so the run shows on the feed again.
  await share({ caption: 'And again' });
  expect(await postsOf(ana)).toHaveLength(1);
  await ana(`DELETE /api/running/runs/${runId}/`);
  expect(await postsOf(ana)).toEqual([]);
  // `id` belongs to the post that was deleted earlier, not to the one that went with the run.
  expect((await ben(`POST /api/running/posts/${id}/like/`)).status).toBe(404);
});

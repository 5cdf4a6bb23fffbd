/** @jest-environment node */
import { readFile } from 'node:fs/promises';
import { join } from 'node:path';

import { testService, type TestService } from '../../testService';

let service: TestService;
beforeAll(async () => {
  service = await testService();
});
afterAll(() => service.stop());

test('clips are films and runs with photos, for visitors too, and each comes once', async () => {
  const ana = await service.askAs('ana');
  const [run] = (await ana('GET /api/running/runs/')).body;
  // The photo is uploaded while the post is still a draft and publishing comes last, since the
  // feed leaves out posts that have nothing published.
  const { postId } = (await ana(`POST /api/running/runs/${run.id}/share/draft/`, { caption: 'Look' })).body;
  const form = new FormData();
  form.append('type', 'image');
  form.append('clientId', 'a');
  const photo = await readFile(join(__dirname, '../../demo/media/exercises/plank/thumb.jpg'));
  form.append('file', new Blob([photo]), 'photo.jpg');
  await ana(`POST /api/running/posts/${postId}/media/`, form);
  await ana(`POST /api/running/posts/${postId}/publish/`);

  const clips: { id: string; feedKind: string; videoUrl?: string; createdByProfile: { username: string } }[] = [];
  // Follows `next` until it is null, five clips at a time, so that the checks below see the whole
  // feed and a clip repeated at a page border would show. Only path and query go to the service.
  for (let next: string | null = 'http://localhost/api/feed/media/?page_size=5'; next;) {
    const { pathname, search } = new URL(next);
    const { body } = await service.ask(`GET ${pathname}${search}`);
    clips.push(...body.results);
    next = body.next;
  }
  // The list is newest first and this post was made a moment ago, so it leads. The request comes
  // without an account, hence no follow state and `isMe` false.
  expect(clips[0]).toMatchObject({
    feedKind: 'run_post',
    id: postId,
    caption: 'Look',
    distanceKm: run.distanceM / 1000,
    media: [{ type: 'image', status: 'ready' }],
    createdByProfile: { username: 'ana', followState: 'none', isMe: false },
  });
  const films = clips.filter(({ feedKind }) => feedKind === 'exercise_video');
  expect(films.length).toBeGreaterThan(10);
  expect(films.every(({ videoUrl, createdByProfile }) => videoUrl && createdByProfile.username)).toBe(true);
  // Hers is a private account.
  expect(clips.some(({ createdByProfile }) => createdByProfile.username === 'leila')).toBe(false);
  // The kind is part of the key, as a film and a post are counted separately even if their ids are
  // equal.
  expect(new Set(clips.map(({ feedKind, id }) => `${feedKind} ${id}`)).size).toBe(clips.length);
});

/** @jest-environment node */
import { readdir, readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';

import { exerciseUses } from './records';
import { startService } from '../../service';
import { newDataDir, testService, testWithFfmpeg, type TestService } from '../../testService';
import { runVideoTool } from '../../media/videoTools';

const demoFilm = join(__dirname, '../../demo/media/exercises/jumping-jack');

/**
 * Builds the form that a phone sends. Without a video the field is left out altogether, and
 * `pictures` maps a field to a file of the demo film. Text gets the name video.mp4 as well, so the
 * name gives nothing away.
 */
async function form(video: BlobPart | undefined, pictures: Record<string, string> = {}): Promise<FormData> {
  const body = new FormData();
  if (video !== undefined) body.append('video', new Blob([video]), 'video.mp4');
  for (const [field, file] of Object.entries(pictures)) {
    body.append(field, new Blob([await readFile(join(demoFilm, file))]), file);
  }
  body.append('processedOnDevice', 'true');
  return body;
}

/**
 * Asks again until the work has ended, well or badly. 'waiting' counts as ended, so call it only
 * after a video was sent. It has no limit of its own; Jest's time limit ends a wait in vain.
 */
async function settled<T extends object>(read: () => Promise<T>, key: keyof T): Promise<T> {
  for (;;) {
    const state = await read();
    if (!['pending', 'processing'].includes(String(state[key]))) return state;
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
}

describe('without ffmpeg', () => {
  const ffmpegPath = process.env.FFMPEG_PATH;
  let service: TestService;
  let ana: Awaited<ReturnType<TestService['askAs']>>;
  let mp4: Buffer<ArrayBuffer>;
  beforeAll(async () => {
    // No program lies at this path, so these tests see what becomes of a video that cannot be
    // converted.
    process.env.FFMPEG_PATH = '/nowhere/ffmpeg';
    service = await testService();
    ana = await service.askAs('ana');
    mp4 = await readFile(join(demoFilm, 'video.mp4'));
  });
  afterAll(async () => {
    await service.stop();
    // Assigning undefined to a variable of process.env would store the text 'undefined', so one
    // that was not set has to be deleted.
    if (ffmpegPath === undefined) delete process.env.FFMPEG_PATH;
    else process.env.FFMPEG_PATH = ffmpegPath;
  });

  // Rejects when the uploads folder does not exist.
  const videos = async () =>
    (await readdir(join(service.dataDir, 'uploads'), { recursive: true })).filter((file) => file.endsWith('.mp4'));
  const pathOf = (address: string) => new URL(address).pathname;
  // Ana opens the session, but everything after that goes through `ask`, which carries the
  // upload's token and not her sign-in.
  const startUpload = async (name = 'Clean') => {
    const { body } = await ana('POST /api/exercise-upload-sessions/', { name, muscleGroup: 'Legs' });
    const ask = service.askWith(body.uploadToken);
    return {
      ...body,
      status: async () => (await ask(`GET ${pathOf(body.statusUrl)}`)).body,
      send: async (video: BlobPart | undefined) => ask(`POST ${pathOf(body.uploadUrl)}`, await form(video)),
      cancel: () => ask(`POST ${pathOf(body.cancelUrl)}`),
    };
  };

  test('an upload makes one exercise, however often it is sent, and stays the MP4 that it was', async () => {
    // Nothing may have been uploaded yet, and then a missing folder counts as no videos.
    const before = await videos().catch(() => []);
    const upload = await startUpload();
    expect(await upload.status()).toEqual({ status: 'waiting', exerciseId: null, error: '' });
    // Two sends overlap and a third comes later. The session makes its exercise for one of them;
    // the others find it there and not failed, so they bring nothing new and still get the same
    // id.
    const answers = [...(await Promise.all([upload.send(mp4), upload.send(mp4)])), await upload.send(mp4)];
    const { exerciseId } = answers[0]!.body;
    expect(answers.map(({ body }) => body)).toEqual(Array(3).fill({ exerciseId }));

    expect(await settled(upload.status, 'status')).toEqual({ status: 'ready', exerciseId, error: '' });
    const { body: exercise } = await ana(`GET /api/exercises/${exerciseId}/`);
    expect(exercise).toMatchObject({ name: 'Clean', muscleGroup: 'Legs', isOwner: true, hlsUrl: null });
    const { rawPayload, headers } = await service.app.inject({ url: exercise.videoUrl });
    expect(rawPayload.equals(mp4)).toBe(true);
    // Caching for good works because a replacement film gets another address, as the test of
    // replacing shows.
    expect(headers['cache-control']).toContain('immutable');

    await ana(`DELETE /api/exercises/${exerciseId}/`);
    // The files of the superfluous sends must be gone too, not just the film of the exercise.
    expect(await videos()).toEqual(before);
    // The session outlives its exercise. It then reads as canceled and takes no more videos, so a
    // late retry cannot bring the exercise back.
    expect(await upload.status()).toMatchObject({ status: 'canceled', exerciseId: null });
    expect((await upload.send(mp4)).status).toBe(410);
  });

  test('a file that is no video fails with a reason, and the same upload can bring a better one', async () => {
    const upload = await startUpload();
    expect(await upload.send(undefined)).toMatchObject({ status: 400, body: { detail: expect.any(String) } });
    // The text is taken in and gets an exercise id at first; that it is no video comes out only in
    // processing.
    const { exerciseId } = (await upload.send('just some text')).body;
    const failed = await settled(upload.status, 'status');
    expect(failed).toEqual({ status: 'failed', exerciseId, error: 'This file is not an MP4 video.' });
    // A failed exercise still needs a video, so the new one goes to the same id instead of making
    // a second exercise.
    expect((await upload.send(mp4)).body).toEqual({ exerciseId });
    expect(await settled(upload.status, 'status')).toMatchObject({ status: 'ready', error: '' });
  });

  test("an upload's token opens that upload alone, and no other token opens it", async () => {
    const [first, second] = [await startUpload(), await startUpload()];
    const open = async (token: string) => (await service.askWith(token)(`GET ${pathOf(first.statusUrl)}`)).status;
    const { access } = await service.signIn('ana');
    // Ana's own access token is refused as well, although the upload is hers: the route reads
    // tokens of the upload kind alone.
    expect([await open(first.uploadToken), await open(second.uploadToken), await open(access)]).toEqual([
      200, 401, 401,
    ]);
    // The other way round, an upload's token gives no access to the account.
    expect((await service.askWith(first.uploadToken)('GET /api/me/')).status).toBe(401);
  });

  test('canceling takes back what has arrived already, unless a workout uses it', async () => {
    const [early, late, used] = [await startUpload(), await startUpload(), await startUpload()];
    // No video has come, so there is no exercise to delete, only a session to mark.
    expect((await early.cancel()).body.status).toBe('canceled');
    expect((await early.send(mp4)).status).toBe(410);

    const { exerciseId } = (await late.send(mp4)).body;
    // Does not wait for the processing, so the exercise may be deleted in the middle of it.
    await late.cancel();
    expect((await ana(`GET /api/exercises/${exerciseId}/`)).status).toBe(404);

    const { exerciseId: usedId } = (await used.send(mp4)).body;
    // Stands in for a workout by naming person 1 as a user of this exercise. It stays registered
    // for later tests, but answers for this id alone.
    exerciseUses.push((_, id) => (id === usedId ? [1] : []));
    await used.cancel();
    expect((await ana(`GET /api/exercises/${usedId}/`)).status).toBe(200);
  });

  test('a video for an exercise comes from its owner, and replaces the former one', async () => {
    const { id } = (await ana('POST /api/exercises/', { name: 'Snatch' })).body;
    const path = `/api/exercises/${id}/upload-video/` as const;
    const read = async () => (await ana(`GET /api/exercises/${id}/`)).body;
    expect((await (await service.askAs('coach'))(`POST ${path}`, await form(mp4))).status).toBe(403);

    const pictures = { thumbnail: 'thumb.jpg', previewGif: 'preview.gif' };
    const { body: pending } = await ana(`POST ${path}`, await form(mp4, pictures));
    // Pictures that came with the video show at once, while the video itself has no address before
    // it is ready.
    expect(pending).toMatchObject({ thumbnailUrl: expect.any(String), videoUrl: null });
    const first = await settled(read, 'processingStatus');
    expect(first.thumbnailUrl).toBe(pending.thumbnailUrl);

    // A bad one changes nothing but the status.
    await ana(`POST ${path}`, await form('text'));
    expect(await settled(read, 'processingStatus')).toMatchObject({
      processingStatus: 'failed',
      videoUrl: first.videoUrl,
    });
    // A GIF sent as the thumbnail is dropped without failing the video, and the thumbnail of the
    // former film does not stay in its place.
    await ana(`POST ${path}`, await form(mp4, { thumbnail: 'preview.gif' }));
    const second = await settled(read, 'processingStatus');
    expect(second).toMatchObject({ processingStatus: 'ready', thumbnailUrl: null });
    expect((await service.ask(`GET ${second.videoUrl}`)).status).toBe(200);
    // The former film goes just after the new one is ready; a test that waits in vain runs into its time limit.
    while ((await service.ask(`GET ${first.videoUrl}`)).status !== 404) {
      await new Promise((resolve) => setTimeout(resolve, 20));
    }
  });
});

testWithFfmpeg(
  'a video becomes a stream in four sizes with pictures, also when the service restarts meanwhile',
  async () => {
    // The folder is made here and not by the service, because two runs of the service must share
    // it.
    const dataDir = await newDataDir();
    const clip = join(dataDir, 'clip.mp4');
    // Copies half a second without encoding it again, which keeps the conversion short.
    await runVideoTool('ffmpeg', ['-t', '0.5', '-i', join(demoFilm, 'video.mp4'), '-c', 'copy', clip]);

    let service = await startService({ port: 0, dataDir });
    // Port 0 lets the system pick a free port, so the address may differ after the restart.
    // Resolving against `service.url` at each call follows it, and full addresses such as
    // `uploadUrl` pass through unchanged.
    const json = async (path: string, init?: RequestInit) => (await fetch(new URL(path, service.url), init)).json();
    const headers: Record<string, string> = { 'content-type': 'application/json' };
    const credentials = JSON.stringify({ username: 'ana', password: 'kavel-demo' });
    const { access } = await json('/api/auth/token/', { method: 'POST', headers, body: credentials });
    // Later calls pass this same object, so they are signed in from here on.
    headers.authorization = `Bearer ${access}`;
    const body = JSON.stringify({ name: 'Burpee' });
    const upload = await json('/api/exercise-upload-sessions/', { method: 'POST', headers, body });
    const authorization = `Bearer ${upload.uploadToken}`;
    // No content type is given, because `fetch` has to write it itself with the boundary of the
    // form.
    const { exerciseId } = await json(upload.uploadUrl, {
      method: 'POST',
      headers: { authorization },
      body: await form(await readFile(clip)),
    });
    await service.close();

    service = await startService({ port: 0, dataDir });
    const read = () => json(`/api/exercises/${exerciseId}/`, { headers });
    // Shows that work was left over at the restart; a film that was ready by then would prove
    // nothing about resuming.
    expect((await read()).processingStatus).not.toBe('ready');
    const exercise = await settled(read, 'processingStatus');
    expect(exercise).toMatchObject({ processingStatus: 'ready', processingError: '', hlsReady: true });

    const master = await (await fetch(new URL(exercise.hlsUrl, service.url))).text();
    // The order counts too: the largest size comes first.
    expect(master.match(/RESOLUTION=\S+?(?=,)/g)).toEqual(
      ['540x960', '404x718', '296x526', '216x384'].map((size) => `RESOLUTION=${size}`),
    );
    expect(master).not.toMatch(/URI=/);
    const folder = join(dataDir, 'uploads/exercises', exercise.hlsVersion);
    const length = await runVideoTool('ffprobe', [
      '-v',
      'error',
      '-show_entries',
      'format=duration',
      '-of',
      'csv=p=0',
      join(folder, 'video.mp4'),
    ]);
    // With 0 digits, `toBeCloseTo` accepts a difference below 0.5, so anything between 0 and 1
    // second passes.
    expect(Number(length)).toBeCloseTo(0.5, 0);
    for (const file of ['thumb.jpg', 'thumb-medium.jpg', 'thumb-small.jpg', 'preview.gif']) {
      expect((await readFile(join(folder, file))).length).toBeGreaterThan(500);
    }
    expect(await readdir(folder)).not.toContain('source');

    // The service has to stop first, so that nothing writes to the folder while it is removed.
    await service.close();
    await rm(dataDir, { recursive: true });
  },
);

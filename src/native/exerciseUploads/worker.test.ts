/** @jest-environment node */
import { files as deviceFiles, storedFiles } from '@/native/files/fake';
import { sentRequests, server } from '@/native/http/fake';
import { NoAnswerError, type HttpAnswer } from '@/native/http/types';
import { storedSecrets } from '@/native/secureStore/fake';

import { exerciseUploadWorker as worker } from './index.web';
import type { FilmedExercise, OwnersSession } from './types';
import { uploadTokens } from './uploadTokens';

jest.mock('@/native/network', () => ({
  network: { subscribe: (listener: typeof online) => ((online = listener), () => {}) },
}));
jest.mock('@/native/exerciseCamera', () => ({ exerciseCamera: { processExerciseVideo: jest.fn() } }));

let online = (state: { isConnected: boolean }) => {};
const process: jest.Mock = jest.requireMock('@/native/exerciseCamera').exerciseCamera.processExerciseVideo;

/** The browser's locks: one after another under each name. */
const locks = new Map<string, Promise<unknown>>();
Object.defineProperty(globalThis, 'navigator', {
  value: {
    locks: {
      request(name: string, ...rest: unknown[]) {
        const done = (locks.get(name) ?? Promise.resolve()).then(rest.at(-1) as () => Promise<unknown>);
        locks.set(
          name,
          done.catch(() => {}),
        );
        return done;
      },
    },
  },
});

const FOLDER = 'file:///documents/';
const cutFiles = ['mp4', 'jpg', 'gif'].map((ending) => `${FOLDER}cut.${ending}`);
const json = (body: unknown, status = 200): HttpAnswer => ({ status, body: JSON.stringify(body) });
const noAnswer = () => {
  throw new NoAnswerError('network');
};
let lastId = 0;
let id: string;

/** What the server does with the three addresses of an upload. */
let answers: Record<'status' | 'upload' | 'cancel', () => HttpAnswer | Promise<HttpAnswer>>;

const sent = () => sentRequests.map(({ url }) => url.split('/').at(-1));
const stateOf = async () => (await worker.getExerciseUploadJobs()).find((job) => job.id === id);
const files = () => [...storedFiles.keys()].filter((uri) => !uri.endsWith('.json'));

async function cut() {
  for (const uri of cutFiles) storedFiles.set(uri, new Uint8Array(1));
  return { uri: cutFiles[0], thumbnailUri: cutFiles[1], previewGifUri: cutFiles[2] };
}

async function until(state: object): Promise<void> {
  for (let turn = 0; turn < 200; turn++) {
    await jest.advanceTimersByTimeAsync(0);
    try {
      return expect(await stateOf()).toMatchObject(state);
    } catch {}
  }
  expect(await stateOf()).toMatchObject(state);
}

/** Whoever is signed in, and what the server says of their exercise. */
let signedIn: string;
let hasVideo: boolean;
const session: OwnersSession = {
  isOwner: ({ owner }) => owner === signedIn,
  hasVideo: async () => hasVideo,
  tokenFor: async ({ owner }) => `session of ${owner}`,
};

async function start(exercise?: FilmedExercise): Promise<void> {
  id = `job-${++lastId}`;
  storedFiles.set(`${FOLDER}set.webm`, new Uint8Array(3));
  await uploadTokens.set(id, `key-${id}`);
  const addresses = { uploadUrl: `${id}/upload`, statusUrl: `${id}/status`, cancelUrl: `${id}/cancel` };
  const clip = { name: 'Row', sourceUri: `${FOLDER}set.webm`, startSec: 1, endSec: 4 };
  await worker.startExerciseUpload({ id, exercise, ...clip, ...addresses, uploadToken: `key-${id}` });
}

beforeAll(() => worker.resumeExerciseUploads(session));
beforeEach(() => {
  jest.useFakeTimers();
  sentRequests.length = 0;
  storedFiles.clear();
  storedSecrets.clear();
  signedIn = 'ana';
  hasVideo = false;
  answers = {
    status: () => json({ status: 'waiting', exerciseId: null }),
    upload: () => json({ exerciseId: 7 }),
    cancel: () => json({ status: 'canceled', exerciseId: null }),
  };
  server.answer = ({ url }) => answers[url.split('/')[1] as keyof typeof answers]();
  process.mockReset().mockImplementation(cut);
});
afterEach(() => jest.useRealTimers());

it('cuts the video, sends it and leaves nothing of it on the device', async () => {
  await start();
  await until({ status: 'completed', phase: 'accepted', progress: 100, exerciseId: '7' });
  expect(process).toHaveBeenCalledWith(`${FOLDER}set.webm`, 1, 4, expect.anything());
  expect(sentRequests[1]).toMatchObject({ method: 'POST', headers: { Authorization: `Bearer key-${id}` } });
  await jest.advanceTimersByTimeAsync(0);
  expect(files()).toEqual([]);
  const kept = [...storedFiles.values()].map((bytes) => new TextDecoder().decode(bytes)).join();
  expect(kept).toContain(id);
  expect(kept).not.toContain('key-');
});

it.each([
  ['lost', noAnswer],
  ['busy', () => json({ detail: 'Try later' }, 503)],
  ["a network's own page", () => ({ status: 200, body: '<html>Sign in</html>' })],
  ["a gateway's page", () => ({ status: 403, body: '<html>Forbidden</html>' })],
])('tries again with growing pauses while the server is %s', async (_, answer) => {
  answers.status = answer;
  await start();
  await until({ status: 'running', phase: 'uploading' });
  await jest.advanceTimersByTimeAsync(13_900);
  expect(sent()).toEqual(['status', 'status', 'status']);
  await jest.advanceTimersByTimeAsync(200);
  expect(sent()).toHaveLength(4);
  answers.status = () => json({ status: 'waiting', exerciseId: null });
  online({ isConnected: true });
  await until({ status: 'completed' });
  expect(process).toHaveBeenCalledTimes(1);
});

it('sends nothing twice when only the answer got lost', async () => {
  answers.upload = noAnswer;
  await start();
  await until({ phase: 'uploading' });
  answers.status = () => json({ status: 'processing', exerciseId: '9' });
  await jest.advanceTimersByTimeAsync(2000);
  await until({ status: 'completed', exerciseId: '9' });
  expect(sent()).toEqual(['status', 'upload', 'status']);
});

it('keeps the recording until the server names the exercise, in either style', async () => {
  answers.status = () => json({ status: 'pending' });
  answers.upload = () => json({ status: 'processing' }, 202);
  await start();
  await until({ phase: 'uploading' });
  await jest.advanceTimersByTimeAsync(20_000);
  expect(await stateOf()).toMatchObject({ status: 'running', exerciseId: null });
  expect(files()).toContain(`${FOLDER}set.webm`);
  answers.status = () => json({ status: 'ready', exercise_id: 9 });
  await jest.advanceTimersByTimeAsync(20_000);
  await until({ status: 'completed', exerciseId: '9' });
  expect(sent().filter((one) => one === 'upload')).toHaveLength(1);
  await jest.advanceTimersByTimeAsync(0);
  expect(files()).toEqual([]);
});

it('gives an exercise its video in the name of its owner, and waits while they are signed out', async () => {
  signedIn = 'ben';
  await start({ id: '5', owner: 'ana' });
  await until({ phase: 'uploading' });
  await jest.advanceTimersByTimeAsync(60_000);
  expect(sent()).toEqual([]);

  // The session has ended in the meantime, and is renewed with the next try.
  answers.upload = () => json({ detail: 'Expired' }, 401);
  signedIn = 'ana';
  await jest.advanceTimersByTimeAsync(60_000);
  answers.upload = () => json({ id: 5, processing_status: 'pending' });
  await jest.advanceTimersByTimeAsync(60_000);
  await until({ status: 'completed', exerciseId: '5' });
  expect(new Set(sent())).toEqual(new Set(['upload']));
  expect(sentRequests.at(-1)!.headers).toEqual({ Authorization: 'Bearer session of ana' });
});

it('sends an exercise no video that has arrived, though its answer was lost', async () => {
  answers.upload = () => {
    hasVideo = true;
    return noAnswer();
  };
  await start({ id: '5', owner: 'ana' });
  await until({ phase: 'uploading' });
  await jest.advanceTimersByTimeAsync(5000);
  await until({ status: 'completed', exerciseId: '5' });
  expect(sent()).toEqual(['upload']);
});

it('can be sent again when no exercise comes of it', async () => {
  answers.upload = () => ({ status: 204, body: '' });
  await start();
  await until({ phase: 'uploading' });
  await jest.advanceTimersByTimeAsync(12 * 60_000);
  await until({ status: 'failed', error: expect.stringMatching(/no exercise/) });
  await jest.advanceTimersByTimeAsync(0);
  expect(files()).toEqual([`${FOLDER}set.webm`]);
});

it.each([
  ['has', { status: 'ready', exerciseId: '9' }, { status: 'completed', exerciseId: '9' }],
  [
    "doesn't have",
    { status: 'waiting', exerciseId: null },
    { status: 'failed', error: expect.stringMatching(/any more/) },
  ],
])('asks for a video that is gone from the device whether the server %s it', async (_, answer, end) => {
  answers.status = () => json(answer);
  const starting = start();
  storedFiles.delete(`${FOLDER}set.webm`);
  await starting;
  await until(end);
  expect(sent()).toEqual(['status']);
});

const forgetToken = () => {
  storedSecrets.clear();
  return cut();
};

it.each([
  ['the server refuses it', () => (answers.upload = () => json({ detail: 'Too large.' }, 413)), 'Too large.'],
  ['it is no video', () => process.mockRejectedValueOnce(new Error('Not a video.')), 'Not a video.'],
  ['nothing opens it any more', () => process.mockImplementationOnce(forgetToken), 'Please record the video again.'],
])('fails when %s, keeps the recording, and can be tried again', async (_, arrange, error) => {
  arrange();
  await start();
  await until({ status: 'failed', error: expect.stringContaining(error) });
  await jest.advanceTimersByTimeAsync(0);
  expect(files()).toEqual([`${FOLDER}set.webm`]);
  answers.upload = () => json({ exerciseId: 7 });
  await uploadTokens.set(id, `key-${id}`);
  await worker.retryExerciseUpload(id);
  await until({ status: 'completed', error: '' });
});

it('stops at once when it is canceled, and tells the server when there is reception', async () => {
  answers.upload = () => new Promise(() => {});
  answers.cancel = noAnswer;
  await start();
  await until({ phase: 'uploading' });
  const canceling = worker.cancelExerciseUpload(id);
  await until({ status: 'canceled', phase: 'queued' });
  expect(sentRequests.find(({ url }) => url.endsWith('upload'))?.signal?.aborted).toBe(true);
  expect(files()).toEqual([]);
  answers.cancel = () => json({ status: 'canceled' });
  online({ isConnected: true });
  await canceling;
  expect(sent().slice(-2)).toEqual(['cancel', 'cancel']);
});

it('waits for room on a full device', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  await start();
  const write = jest.spyOn(deviceFiles, 'writeText').mockRejectedValue(new Error('The device is full.'));
  await jest.advanceTimersByTimeAsync(20_000);
  write.mockRestore();
  expect(await stateOf()).toMatchObject({ status: 'pending' });
  await jest.advanceTimersByTimeAsync(20_000);
  await until({ status: 'completed' });
});

it('gives up a connection without a sign of life', async () => {
  answers.upload = () =>
    new Promise((_, reject) => {
      sentRequests.at(-1)!.signal!.onabort = () => reject(new NoAnswerError('network'));
    });
  await start();
  await until({ phase: 'uploading' });
  sentRequests.at(-1)!.onUploadProgress!({ loaded: 42, total: 100 });
  expect(await stateOf()).toMatchObject({ progress: 42 });
  await jest.advanceTimersByTimeAsync(121_000);
  answers.upload = () => json({ exerciseId: 7 });
  await jest.advanceTimersByTimeAsync(2000);
  await until({ status: 'completed' });
});

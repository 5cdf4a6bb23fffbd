/*
 * Drives the upload jobs from session request to worker and back, with fakes for HTTP, storage,
 * key store, tabs and worker. Before each test the fakes are refilled and the coordinator is
 * started on an empty list, so a test begins with it running. From there a test starts uploads,
 * sets what the worker will report, moves the fake clock on by one sync, and compares the list in
 * memory with the stored one and the secrets. Restarts keep the storage and the secrets, which
 * lets a test follow a job across them.
 */
import { setActiveViewerScope } from '@/core/session/viewer';
import type { ExerciseUploadWorker, NativeUploadJob, NativeUploadJobState } from '@/native/exerciseUploads/types';
import { sentRequests, server } from '@/native/http/fake';
import { storedItems } from '@/native/keyValue/fake';
import { storedSecrets } from '@/native/secureStore/fake';
import { otherTab } from '@/native/tabs/fake';
import { noAnswer } from '@/testing/answers';

import { allJobs } from './jobList';
import {
  cancelExerciseUpload,
  initializeExerciseUploads,
  retryExerciseUpload,
  startExerciseUpload,
  stopExerciseUploadCoordinator,
  uploadVideoFor,
} from './jobs';
import { shareLater, shareVideo } from './shareVideo';

// The factory returns one empty object, which beforeEach fills in place. The code under test holds
// the same object, so a test can swap a single method by assignment.
jest.mock('@/native/exerciseUploads', () => ({ exerciseUploadWorker: {} }));

const LIST = '@trenix/exercise-upload-jobs/v1';
const worker: ExerciseUploadWorker = jest.requireMock('@/native/exerciseUploads').exerciseUploadWorker;
const recording = { name: 'Row', comments: 'Slow', sourceUri: 'file:///row.mp4', startSec: 1, endSec: 4 };

/** What the worker reports at the next sync. */
let reported: NativeUploadJobState[];
/**
 * Not reset between tests, so session ids don't repeat within the run.
 */
let nextId = 0;

/**
 * Fields in `state` win over the defaults. A second report for the same id is added beside the
 * first and doesn't replace it.
 */
const report = (id: string, state: Partial<NativeUploadJobState>) =>
  reported.push({ id, status: 'running', phase: 'processing', progress: 0, updatedAt: 5, ...state });
/**
 * The async variant lets promises settle between timers, so the worker's answer has been dealt
 * with when this resolves.
 */
const nextSync = () => jest.advanceTimersByTimeAsync(1500);
const stored = () => JSON.parse(storedItems.get(LIST) ?? '[]');
const isSecret = (text: string) => [...storedSecrets.values()].includes(text);

/** As after a start of the app with this list on the device. */
async function startApp(list: unknown = stored()): Promise<void> {
  // A coordinator that still runs would make the start below do nothing.
  stopExerciseUploadCoordinator();
  // A string is stored as it is, so that a test can put unreadable text there.
  storedItems.set(LIST, typeof list === 'string' ? list : JSON.stringify(list));
  await initializeExerciseUploads();
}

beforeEach(async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  // This viewer is the source of `user:1` in the expectations.
  setActiveViewerScope(1);
  storedSecrets.clear();
  sentRequests.length = 0;
  reported = [];
  Object.assign(worker, {
    startExerciseUpload: jest.fn(async () => {}),
    getExerciseUploadJobs: jest.fn(async () => reported),
    resumeExerciseUploads: jest.fn(async () => {}),
    cancelExerciseUpload: jest.fn(async () => {}),
    retryExerciseUpload: jest.fn(async () => {}),
  });
  server.answer = ({ url }) => {
    const id = `upload-${++nextId}`;
    const session = { id, uploadUrl: `${url}u`, statusUrl: `${url}s`, cancelUrl: `${url}c`, uploadToken: `key-${id}` };
    return { status: 201, body: JSON.stringify(session) };
  };
  // Comes after the worker is filled, because starting already calls it.
  await startApp([]);
});
afterEach(() => {
  stopExerciseUploadCoordinator();
  jest.useRealTimers();
});

it('opens a session, lists the job and hands it to the worker', async () => {
  const job = await startExerciseUpload(recording);
  // The exact match shows that file and range stay out of the request, and that the comments
  // travel as `muscleGroup`.
  expect(sentRequests.map(({ body }) => JSON.parse(body as string))).toEqual([{ name: 'Row', muscleGroup: 'Slow' }]);
  expect(allJobs()).toEqual([job]);
  expect(job).toMatchObject({ ...recording, status: 'pending', phase: 'queued', startedBy: 'user:1' });
  expect(worker.startExerciseUpload).toHaveBeenCalledWith(
    expect.objectContaining({ id: job.id, startSec: 1, endSec: 4, uploadToken: `key-${job.id}` }),
  );
});

it('gives the worker whole addresses, also where the server names only paths', async () => {
  const addresses = { uploadUrl: '/up/', statusUrl: '/status/', cancelUrl: '/cancel/' };
  // The id comes as a number and is expected as text, and `/up/` is completed with the host.
  server.answer = () => ({ status: 201, body: JSON.stringify({ id: 7, uploadToken: 'key', ...addresses }) });
  expect(await startExerciseUpload(recording)).toMatchObject({ id: '7', uploadUrl: 'http://localhost/up/' });
});

it('gives an exercise a video without reception, once, and in place of an earlier one', async () => {
  server.answer = noAnswer;
  // Four calls leave three jobs: the repeated bright one adds none, and the dark one is canceled
  // because the same exercise got another video.
  const row = { id: '5', name: 'Row' };
  await uploadVideoFor(row, 'file:///dark.mp4');
  await uploadVideoFor({ id: '6' }, 'file:///other.mp4');
  await uploadVideoFor(row, 'file:///bright.mp4');
  await uploadVideoFor(row, 'file:///bright.mp4');
  expect(sentRequests).toEqual([]);
  expect(stored().map(({ sourceUri, status }: NativeUploadJob & { status: string }) => [sourceUri, status])).toEqual([
    ['file:///bright.mp4', 'pending'],
    ['file:///other.mp4', 'pending'],
    ['file:///dark.mp4', 'canceled'],
  ]);
  expect(worker.startExerciseUpload).toHaveBeenLastCalledWith(
    expect.objectContaining({
      exercise: { id: '5', owner: 'user:1' },
      endSec: 60,
      uploadUrl: 'http://localhost/api/exercises/5/upload-video/',
    }),
  );
});

it('leaves a new exercise to the queue where there is no reception', async () => {
  server.answer = noAnswer;
  const sharing = shareVideo(recording);
  // Time moves on before the promise is awaited; a timer inside it could not fire during the
  // await.
  await nextSync();
  expect([await sharing, allJobs()]).toEqual([{}, []]);
  expect(shareLater.waiting()).toMatchObject([{ payload: recording }]);
});

it('says when the build has no worker, and keeps the job', async () => {
  worker.startExerciseUpload = undefined;
  await expect(startExerciseUpload(recording)).rejects.toThrow(
    'This upload worker requires the latest native app build.',
  );
  // The refusal comes after the job was listed, so it is still stored.
  expect(stored()).toHaveLength(1);
});

it.each([
  ['running', true],
  ['failed', true],
  ['completed', false],
] as const)('shows that the worker reports an upload as %s, and keeps what opens it: %s', async (status, isKept) => {
  const { id } = await startExerciseUpload(recording);
  report(id, { status, phase: 'uploading', progress: 40, error: status === 'failed' ? 'Too dark' : undefined });
  // A report without a job in the list must not add one, hence the single entry expected below.
  report('unknown', {});
  await nextSync();
  expect(allJobs()).toMatchObject([{ id, status, phase: 'uploading', progress: 40, updatedAt: 5 }]);
  expect(stored()).toEqual(allJobs());
  // A failed upload keeps its key, since a retry hands it to the worker again; a completed one has
  // no more use for it.
  expect(isSecret(`key-${id}`)).toBe(isKept);
  expect(storedItems.get(LIST)).not.toContain('key-');

  // Nothing new: nothing is written.
  storedItems.delete(LIST);
  await nextSync();
  expect(storedItems.has(LIST)).toBe(false);
});

it('cancels at once, and lets the worker finish that after a restart', async () => {
  const { id } = await startExerciseUpload(recording);
  // This promise never settles, which stands for an app that ends in the middle of canceling.
  // Awaiting the cancel below would hang the test.
  worker.cancelExerciseUpload = jest.fn(() => new Promise<void>(() => {}));
  void cancelExerciseUpload(id);
  await nextSync();
  expect(stored()).toMatchObject([{ id, status: 'canceled', phase: 'queued' }]);
  expect(isSecret(`key-${id}`)).toBe(true);

  worker.cancelExerciseUpload = jest.fn(async () => {});
  await startApp();
  await nextSync();
  expect(worker.cancelExerciseUpload).toHaveBeenCalledWith(id);
  expect(isSecret(`key-${id}`)).toBe(false);
  await startApp();
  // The mock is from before the first restart, so one call in all means that the second restart
  // found nothing left to cancel.
  expect(worker.cancelExerciseUpload).toHaveBeenCalledTimes(1);
});

it('leaves alone what is completed or unknown', async () => {
  const { id } = await startExerciseUpload(recording);
  report(id, { status: 'completed', phase: 'accepted' });
  await nextSync();
  await cancelExerciseUpload(id);
  await cancelExerciseUpload('unknown');
  await retryExerciseUpload('unknown');
  expect(allJobs()).toMatchObject([{ status: 'completed' }]);
  expect(worker.cancelExerciseUpload).not.toHaveBeenCalled();
  expect(worker.retryExerciseUpload).not.toHaveBeenCalled();
});

it('moves into the key store what earlier versions left in the list', async () => {
  const old = (id: string, status: string) => ({ ...recording, id, status, uploadToken: `old-${id}`, createdAt: 1 });
  await startApp([old('a', 'failed'), old('b', 'completed'), old('c', 'canceled')]);
  expect(allJobs()).toHaveLength(3);
  expect(storedItems.get(LIST)).not.toContain('old-');
  // Completed and canceled uploads lose their keys in the move; of the three, just the failed one
  // is stored.
  expect([...storedSecrets.values()]).toEqual(['old-a']);
});

it('hands over what an earlier worker has left unfinished, and once that has failed, what is tried again', async () => {
  const old = (id: string, status: string) => ({ ...recording, id, status, uploadToken: `old-${id}`, createdAt: 1 });
  // Reported before the start, so the worker already knows this job and isn't handed it again.
  report('known', {});
  await startApp([
    old('running', 'running'),
    old('failed', 'failed'),
    old('known', 'running'),
    old('done', 'completed'),
  ]);
  const handedOver = () => jest.mocked(worker.startExerciseUpload!).mock.calls.map(([job]) => job);
  expect(handedOver()).toEqual([expect.objectContaining({ id: 'running', uploadToken: 'old-running', endSec: 4 })]);
  // Now the worker knows this one too, and the retry adds a single call: two in all.
  report('running', {});
  await retryExerciseUpload('failed');
  expect(handedOver()).toHaveLength(2);
  expect(handedOver()[1]).toMatchObject({ id: 'failed', uploadToken: 'old-failed' });
});

// The first text fails to parse; the other two parse but aren't arrays. All three give an empty
// list that can be written again.
it.each(['{broken', 'null', '{}'])('begins anew when the stored list is %s', async (text) => {
  await startApp(text);
  expect(allJobs()).toEqual([]);
  await startExerciseUpload(recording);
  expect(stored()).toHaveLength(1);
});

it('keeps an upload that another tab did not know when it stored the list', async () => {
  const ours = await startExerciseUpload(recording);
  const theirs = { ...ours, id: 'theirs', createdAt: ours.createdAt + 1 };
  // Tabs share the storage, so the other tab's write has dropped our job there. Its message makes
  // this tab merge both and store them again.
  storedItems.set(LIST, JSON.stringify([theirs]));
  otherTab.tell(LIST, [theirs]);
  expect(allJobs().map(({ id }) => id)).toEqual(['theirs', ours.id]);
  await nextSync();
  expect(stored()).toEqual(allJobs());
});

it('runs once, however often it is started, and rests when it is stopped', async () => {
  await initializeExerciseUploads();
  // The mocks date from beforeEach, so its start is counted here and the second one adds nothing.
  expect(worker.resumeExerciseUploads).toHaveBeenCalledTimes(1);
  await nextSync();
  expect(worker.getExerciseUploadJobs).toHaveBeenCalledTimes(2);
  stopExerciseUploadCoordinator();
  await nextSync();
  expect(worker.getExerciseUploadJobs).toHaveBeenCalledTimes(2);
});

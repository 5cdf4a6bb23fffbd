import { getFullUrl } from '@/core/api/address';
import { client } from '@/core/api/client';
import { createOnce } from '@/core/api/createOnce';
import { secureRandomUuid } from '@/core/installation';
import { getActiveViewerScope } from '@/core/session/viewer';
import { exerciseUploadWorker as worker } from '@/native/exerciseUploads';
import type { NativeUploadJobState } from '@/native/exerciseUploads/types';
import { uploadTokens } from '@/native/exerciseUploads/uploadTokens';

import { EXERCISE_VIDEO_MAX_SECONDS } from '../camera/prepareVideo';
import type { Exercise } from '../records';
import { titleOf } from '../titleOf';
import { allJobs, changeJob, followOtherTabs, keepJobs, loadJobs } from './jobList';
import { ownersSession } from './ownersSession';
import type { ExerciseUploadJob, NewExerciseUpload } from './records';

export { useExerciseUploads } from './jobList';
export type { ExerciseUploadJob, NewExerciseUpload } from './records';

interface UploadSession {
  id: string | number;
  uploadUrl: string;
  statusUrl: string;
  cancelUrl: string;
  uploadToken: string;
}

const SYNC_MS = 1500;
const NOT_BEGUN = { phase: 'queued', progress: 0, error: '' } as const;

const once = createOnce();

let loading: Promise<void> | undefined;
/** Ends the coordinator; undefined while it rests. */
let stop: (() => void) | undefined;

/** Shows the stored uploads, lets the worker go on with them and follows it. Does nothing while that runs. */
export async function initializeExerciseUploads(): Promise<void> {
  if (stop) return;
  const stopFollowing = followOtherTabs();
  let timer: ReturnType<typeof setInterval> | undefined;
  const stopThis = () => {
    stopFollowing();
    clearInterval(timer);
  };
  stop = stopThis;
  loading = loadJobs();
  await loading;
  try {
    await worker.resumeExerciseUploads?.(ownersSession);
    await handOverUnknown();
  } catch {
    // What the worker can't do now it does at the next start.
  }
  await sync();
  if (stop !== stopThis) return;
  timer = setInterval(() => void sync(), SYNC_MS);
  await finishCancellations();
}

export function stopExerciseUploadCoordinator(): void {
  stop?.();
  stop = undefined;
}

/** Makes an exercise of a video. Rejects with the server's refusal, or when the upload can't be handed to the worker. */
export async function startExerciseUpload(upload: NewExerciseUpload): Promise<ExerciseUploadJob> {
  const startedBy = getActiveViewerScope();
  const { comments, name, sourceUri } = upload;
  const exercise = { name, muscleGroup: comments };
  const { data } = await once({ startedBy, sourceUri, ...exercise }, (options) =>
    client.post<UploadSession>('/api/exercise-upload-sessions/', exercise, options),
  );
  const { id, uploadToken, ...addresses } = data;
  return begin({ ...upload, ...addresses, id: String(id), startedBy }, uploadToken);
}

/**
 * Gives an exercise of the viewer a video from the device, in place of one that is still on its way there. The upload waits
 * for reception by itself.
 */
export async function uploadVideoFor({ id, name }: Pick<Exercise, 'id' | 'name'>, sourceUri: string): Promise<void> {
  const others = allJobs().filter(({ exercise, status }) => exercise?.id === id && status !== 'canceled');
  // A form is sent once more when something after the upload's start has failed.
  if (others.some((job) => job.sourceUri === sourceUri)) return;
  for (const other of others) void cancelExerciseUpload(other.id);
  const owner = getActiveViewerScope();
  const path = `/api/exercises/${encodeURIComponent(id)}/`;
  await begin({
    id: secureRandomUuid(),
    startedBy: owner,
    exercise: { id, owner },
    name: titleOf({ name }),
    comments: '',
    sourceUri,
    startSec: 0,
    endSec: EXERCISE_VIDEO_MAX_SECONDS,
    uploadUrl: `${path}upload-video/`,
    statusUrl: path,
    cancelUrl: path,
  });
}

type NewJob = Omit<ExerciseUploadJob, keyof typeof NOT_BEGUN | 'status' | 'exerciseId' | 'createdAt' | 'updatedAt'>;

async function begin(upload: NewJob, uploadToken = ''): Promise<ExerciseUploadJob> {
  if (uploadToken) await uploadTokens.set(upload.id, uploadToken);
  const now = Date.now();
  const job: ExerciseUploadJob = {
    ...upload,
    // The worker speaks to the server by itself, and doesn't know where that is.
    uploadUrl: getFullUrl(upload.uploadUrl)!,
    statusUrl: getFullUrl(upload.statusUrl)!,
    cancelUrl: getFullUrl(upload.cancelUrl)!,
    ...NOT_BEGUN,
    status: 'pending',
    exerciseId: null,
    createdAt: now,
    updatedAt: now,
  };
  await (loading ??= loadJobs());
  await keepJobs([job, ...allJobs().filter(({ id }) => id !== job.id)]);
  if (!worker.startExerciseUpload) throw new Error('This upload worker requires the latest native app build.');
  await handOver(job, uploadToken);
  await sync();
  return job;
}

async function handOver(job: ExerciseUploadJob, uploadToken: string): Promise<void> {
  const { id, exercise, name, sourceUri, startSec, endSec, uploadUrl, statusUrl, cancelUrl } = job;
  const addresses = { uploadUrl, statusUrl, cancelUrl };
  await worker.startExerciseUpload?.({ id, exercise, name, sourceUri, startSec, endSec, ...addresses, uploadToken });
}

export async function cancelExerciseUpload(id: string): Promise<void> {
  const job = allJobs().find((each) => each.id === id);
  if (!job || job.status === 'completed') return;
  try {
    await changeJob(id, { ...NOT_BEGUN, status: 'canceled' });
  } finally {
    await finishCancellation(id);
  }
}

export async function retryExerciseUpload(id: string): Promise<void> {
  if (!(await changeJob(id, { ...NOT_BEGUN, status: 'pending' }))) return;
  await worker.retryExerciseUpload?.(id);
  await handOverUnknown();
  await sync();
}

/**
 * Gives the worker the uploads that it doesn't know: another one had them in an earlier version of the app, or the app
 * ended before this one heard of them.
 */
async function handOverUnknown(): Promise<void> {
  const unfinished = allJobs().filter(({ status }) => status === 'pending' || status === 'running');
  if (unfinished.length === 0) return;
  const known = new Set((await worker.getExerciseUploadJobs?.())?.map(({ id }) => id));
  for (const job of unfinished) {
    if (!known.has(job.id)) await handOver(job, (await uploadTokens.get(job.id)) ?? '');
  }
}

/** The worker needs the token until the server knows as well, which can take until there is reception. */
async function finishCancellation(id: string): Promise<void> {
  try {
    await worker.cancelExerciseUpload?.(id);
  } catch {
    // The next sync shows what became of it.
  }
  await uploadTokens.delete(id).catch((error: unknown) => console.warn('[uploads] The key store failed', error));
}

/** Goes on with the cancellations that the app's end interrupted. */
async function finishCancellations(): Promise<void> {
  for (const { id } of allJobs().filter(({ status }) => status === 'canceled')) {
    const token = await uploadTokens.get(id).catch(() => null);
    if (token) void finishCancellation(id);
  }
}

/** Takes over what the worker reports. Jobs that it doesn't know stay as they are. */
async function sync(): Promise<void> {
  try {
    const states = new Map((await worker.getExerciseUploadJobs?.())?.map((state) => [state.id, state]));
    const before = allJobs();
    const after = before.map((job) => withState(job, states.get(job.id)));
    const changed = after.filter((job, index) => job !== before[index]);
    if (changed.length === 0) return;
    await keepJobs(after);
    for (const { id, status } of changed) if (status === 'completed') await uploadTokens.delete(id);
  } catch (error) {
    console.warn('[uploads] Android job sync failed', error);
  }
}

function withState(job: ExerciseUploadJob, state: NativeUploadJobState | undefined): ExerciseUploadJob {
  if (!state) return job;
  const { status, phase, progress, error = '', exerciseId = null, updatedAt } = state;
  const reported = { status, phase, progress, error, exerciseId };
  const isKnown = Object.entries(reported).every(([name, value]) => job[name as keyof typeof reported] === value);
  return isKnown ? job : { ...job, ...reported, updatedAt: updatedAt || Date.now() };
}

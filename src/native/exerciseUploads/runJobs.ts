import { exerciseCamera } from '@/native/exerciseCamera';
import type { ExerciseCamera, ProcessedVideo, ProcessingStep } from '@/native/exerciseCamera/types';
import { files } from '@/native/files';
import { inLock } from '@/native/locks';
import { NoAnswerError } from '@/native/http/types';
import { tabs } from '@/native/tabs';

import { askStatus, sendVideo, type ServerRecord } from './requests';
import { untilAnswered } from './untilAnswered';
import { changeJob, followJobs, isUnfinished, readJobs, showProgress, type WorkerJob } from './workerJobs';

const { processExerciseVideo }: ExerciseCamera = exerciseCamera;

const TIME_TO_MAKE_ROOM_MS = 30_000;
const TIME_TO_MAKE_EXERCISE_MS = 10 * 60_000;
const ACCEPTED = { status: 'completed', phase: 'accepted' } as const;

/** The uploads that this tab is at, and what stops each. */
const running = new Map<string, AbortController>();
let isFollowing = false;
let isLeading = false;

/** From now on this tab does the work of all, or takes it over when the tab that does it closes. */
export function runJobs(): void {
  if (isFollowing) return;
  isFollowing = true;
  followJobs(lookForWork);
  const lead = () => {
    isLeading = true;
    lookForWork();
  };
  tabs.takeLead('exercise-uploads', lead, () => (isLeading = false));
}

function lookForWork(): void {
  if (!isLeading) return;
  readJobs()
    .then((jobs) => {
      for (const job of jobs) {
        if (!isUnfinished(job)) running.get(job.id)?.abort();
        else if (!running.has(job.id)) start(job);
      }
    })
    .catch((error: unknown) => console.warn('The uploads on this device cannot be read', error));
}

function start(job: WorkerJob): void {
  const stopping = new AbortController();
  running.set(job.id, stopping);
  run(job, stopping.signal).then(
    () => {
      running.delete(job.id);
      // It may have been tried again meanwhile.
      lookForWork();
    },
    (error: unknown) => {
      console.warn('An upload cannot go on', error);
      // The device has no room for its state, until somebody makes some.
      setTimeout(() => {
        running.delete(job.id);
        lookForWork();
      }, TIME_TO_MAKE_ROOM_MS);
    },
  );
}

async function run(job: WorkerJob, signal: AbortSignal): Promise<void> {
  /** Changes nothing any more once the upload is canceled. */
  const report = (changes: Partial<WorkerJob>) =>
    changeJob(job.id, (now) => (now && isUnfinished(now) && !signal.aborted ? { ...now, ...changes } : undefined));
  let { prepared } = job;
  try {
    await files.ready();
    // Without room on the device for a state, the next one fails as well, and that is waited for.
    const onStep = (phase: ProcessingStep) => void report({ status: 'running', phase }).catch(() => {});
    if (!prepared && !(await files.info(job.sourceUri)).exists) {
      // That is how an earlier version of the app left what it had sent.
      const end = await untilAnswered(() => findEnd(job), signal);
      if (!end) throw new Error('The video is not on this device any more.');
      await report(end);
      return;
    }
    prepared ??= await cut(job, signal, onStep);
    await report({ status: 'running', phase: 'uploading', prepared });
    const end = await untilAnswered(() => send(job, prepared!, signal), signal);
    await report({ ...end, prepared: undefined });
    await deleteFiles(job.sourceUri);
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    await report({ status: 'failed', error: message, prepared: undefined });
  }
  await deleteFiles(...Object.values(prepared ?? {}));
}

/** One video at a time, so that the device stays quick. */
function cut(job: WorkerJob, signal: AbortSignal, onStep: (step: ProcessingStep) => void): Promise<ProcessedVideo> {
  const work = () => processExerciseVideo(job.sourceUri, job.startSec, job.endSec, { signal, onStep });
  return inLock('exercise-upload-cutting', work, signal);
}

/** How the upload has ended for the server; undefined as long as no exercise has come of it. */
function endOf({ status, exerciseId }: ServerRecord): Partial<WorkerJob> | undefined {
  if (status === 'canceled') return { status, phase: 'queued' };
  return exerciseId === null || status === 'failed' ? undefined : { ...ACCEPTED, exerciseId };
}

const findEnd = async (job: WorkerJob) => endOf(await askStatus(job));

/** Gives how the upload ended. */
async function send(job: WorkerJob, prepared: ProcessedVideo, signal: AbortSignal): Promise<Partial<WorkerJob>> {
  const onProgress = (percent: number) => showProgress(job.id, percent);
  onProgress(0);
  // The video may have arrived before, and only the answer got lost.
  const end = (await findEnd(job)) ?? endOf(await sendVideo(job, prepared, { signal, onProgress }));
  return end ?? waitForExercise(job, signal);
}

/** The server has taken the video, and makes the exercise in its own time. */
function waitForExercise(job: WorkerJob, signal: AbortSignal): Promise<Partial<WorkerJob>> {
  const giveUpAt = Date.now() + TIME_TO_MAKE_EXERCISE_MS;
  return untilAnswered(async () => {
    const record = await askStatus(job);
    const end = endOf(record);
    if (end) return end;
    if (record.status === 'failed' || Date.now() > giveUpAt) {
      throw new Error('The server has made no exercise of this video yet. Please try again later.');
    }
    throw new NoAnswerError('network');
  }, signal);
}

export async function deleteFiles(...uris: string[]): Promise<void> {
  const deletions = await Promise.allSettled(uris.map((uri) => files.delete(uri)));
  for (const deletion of deletions) {
    if (deletion.status === 'rejected') console.warn('A file of an upload stays on the device', deletion.reason);
  }
}

import type { ProcessedVideo } from '@/native/exerciseCamera/types';
import { files } from '@/native/files';
import { inLock } from '@/native/locks';
import { tabs } from '@/native/tabs';

import type { NativeUploadJob, NativeUploadJobState } from './types';

/** An upload as its worker keeps it on the device. Its token lies in the key store, and only there. */
export interface WorkerJob
  extends Omit<NativeUploadJob, 'uploadToken'>, Omit<Required<NativeUploadJobState>, 'progress'> {
  /** What is sent: made from the recording, and deleted when the upload is over. */
  prepared?: ProcessedVideo;
}

const FOLDER = `${files.documentsFolder}exercise-uploads/`;
const FILE = `${FOLDER}jobs.json`;
/** Names the lock that changes wait for, and what other tabs hear of them. */
const CHANGE = 'exercise-upload-change';
const PROGRESS = 'exercise-upload-progress';
/** By then the app has long taken over how an upload ended. */
const FORGET_AFTER_MS = 7 * 24 * 60 * 60 * 1000;

export const isUnfinished = ({ status }: WorkerJob): boolean => status === 'pending' || status === 'running';

const isWorthKeeping = (job: WorkerJob): boolean =>
  isUnfinished(job) || job.status === 'failed' || Date.now() - job.updatedAt < FORGET_AFTER_MS;

/** Read once, and again after a change in another tab. */
let known: Promise<WorkerJob[]> | undefined;
let onChange = () => {};
const progress = new Map<string, number>();

async function read(): Promise<WorkerJob[]> {
  const { exists } = await files.info(FILE);
  return exists ? JSON.parse(await files.readText(FILE)) : [];
}

export function readJobs(): Promise<WorkerJob[]> {
  if (!known) {
    const reading = read();
    reading.catch(() => (known = undefined));
    known = reading;
  }
  return known;
}

/**
 * Any tab may change a job; they do so one after another. `change` gets the job as it is now, and gives it as it shall
 * be, or nothing to leave it alone. The answer is what it is afterwards.
 */
export function changeJob(
  id: string,
  change: (job: WorkerJob | undefined) => Omit<WorkerJob, 'updatedAt'> | undefined,
): Promise<WorkerJob | undefined> {
  return inLock(CHANGE, async () => {
    const jobs = await read();
    const job = jobs.find((each) => each.id === id);
    const wanted = change(job);
    if (!wanted) return job;
    const changed = { ...wanted, updatedAt: Date.now() };
    const others = jobs.filter((each) => each.id !== id && isWorthKeeping(each));
    await files.makeFolder(FOLDER);
    await files.writeText(FILE, JSON.stringify([...others, changed]));
    known = undefined;
    tabs.tell(CHANGE, id);
    onChange();
    return changed;
  });
}

/** `listener` hears of the changes of all tabs. */
export function followJobs(listener: () => void): void {
  onChange = listener;
  tabs.listen(CHANGE, () => {
    known = undefined;
    listener();
  });
  tabs.listen(PROGRESS, (message) => {
    const { id, percent } = message as { id: string; percent: number };
    progress.set(id, percent);
  });
}

/** Per cent uploaded. */
export function progressOf(job: WorkerJob): number {
  if (job.status === 'completed') return 100;
  return job.phase === 'uploading' ? (progress.get(job.id) ?? 0) : 0;
}

export function showProgress(id: string, percent: number): void {
  if (progress.get(id) === percent) return;
  progress.set(id, percent);
  tabs.tell(PROGRESS, { id, percent });
}

import { createDeviceStore } from '@/core/deviceStore';
import { inTurn } from '@/core/inTurn';
import { uploadTokens } from '@/native/exerciseUploads/uploadTokens';
import { keyValue } from '@/native/keyValue';
import { tabs } from '@/native/tabs';

import type { ExerciseUploadJob } from './records';

type Jobs = readonly ExerciseUploadJob[];
/** Earlier versions stored what opens an upload among the rest. */
type StoredJob = ExerciseUploadJob & { uploadToken?: string };

const KEY = '@trenix/exercise-upload-jobs/v1';

const useJobList = createDeviceStore<{ jobs: Jobs }>(
  'Uploads go on after their owner has signed out, and can be followed and stopped on the device.',
  () => ({ jobs: [] }),
);

/** All uploads of this device, the newest first, for components. */
export const useExerciseUploads = (): Jobs => useJobList((store) => store.jobs);

export const allJobs = (): Jobs => useJobList.getState().jobs;

const show = (jobs: Jobs) => useJobList.setState({ jobs: [...jobs].sort((a, b) => b.createdAt - a.createdAt) });

/** Shows the jobs at once. Rejects when they can't be stored. */
export function keepJobs(jobs: Jobs): Promise<void> {
  show(jobs);
  tabs.tell(KEY, allJobs());
  const text = JSON.stringify(allJobs());
  return inTurn(KEY, () => keyValue.setItem(KEY, text));
}

/** Gives the changed job, or null when there is none of this id. */
export async function changeJob(id: string, changes: Partial<ExerciseUploadJob>): Promise<ExerciseUploadJob | null> {
  const job = allJobs().find((each) => each.id === id);
  if (!job) return null;
  const changed = { ...job, ...changes, updatedAt: Date.now() };
  await keepJobs(allJobs().map((each) => (each === job ? changed : each)));
  return changed;
}

export async function loadJobs(): Promise<void> {
  let stored: StoredJob[] = [];
  try {
    const list: unknown = JSON.parse((await keyValue.getItem(KEY)) ?? '[]');
    if (Array.isArray(list)) stored = list;
  } catch (error) {
    console.warn('[uploads] The list of uploads cannot be read', error);
  }
  show(stored.map(({ uploadToken, ...job }) => job));
  if (stored.some(({ uploadToken }) => uploadToken !== undefined)) await moveTokens(stored);
}

async function moveTokens(stored: StoredJob[]): Promise<void> {
  try {
    for (const { id, status, uploadToken } of stored) {
      if (uploadToken && status !== 'completed' && status !== 'canceled') await uploadTokens.set(id, uploadToken);
    }
    await keepJobs(allJobs());
  } catch (error) {
    console.warn('[uploads] The key store does not take the uploads yet', error);
  }
}

/**
 * Takes over what other tabs change, until the given function is called. Jobs are never removed: one that another tab
 * doesn't know is missing from what that tab has just stored.
 */
export function followOtherTabs(): () => void {
  return tabs.listen(KEY, (message) => {
    const theirs = new Map((message as Jobs).map((job) => [job.id, job]));
    const ours = allJobs();
    const isMissingThere = ours.some(({ id }) => !theirs.has(id));
    for (const job of ours) if (job.updatedAt > (theirs.get(job.id)?.updatedAt ?? 0)) theirs.set(job.id, job);
    show([...theirs.values()]);
    if (isMissingThere) keepJobs(allJobs()).catch((error: unknown) => console.warn('[uploads] Not stored', error));
  });
}

import { tellOfCancellation, takeSession } from './requests';
import { deleteFiles, runJobs } from './runJobs';
import type { ExerciseUploadWorker, NativeUploadJob, OwnersSession } from './types';
import { untilAnswered } from './untilAnswered';
import { changeJob, progressOf, readJobs } from './workerJobs';

/**
 * Works in the app, beside all screens; of several tabs one does it for all. What a reload or a restart interrupts is on
 * the device, and goes on with the next start.
 */
export const appWorker = {
  /** What opens the upload lies in the key store already, and stays there. */
  async startExerciseUpload({ uploadToken, ...job }: NativeUploadJob) {
    await changeJob(job.id, () => ({ ...job, status: 'pending', phase: 'queued', error: '', exerciseId: null }));
  },

  async getExerciseUploadJobs() {
    return (await readJobs()).map((job) => {
      const { id, status, phase, error, exerciseId, updatedAt } = job;
      return { id, status, phase, progress: progressOf(job), error, exerciseId, updatedAt };
    });
  },

  async resumeExerciseUploads(session: OwnersSession) {
    takeSession(session);
    runJobs();
  },

  /** Resolves when the server knows, which can take until there is reception. */
  async cancelExerciseUpload(id: string) {
    const job = await changeJob(id, (now) =>
      now && now.status !== 'completed' ? { ...now, status: 'canceled', phase: 'queued', error: '' } : undefined,
    );
    if (job?.status !== 'canceled') return;
    await deleteFiles(job.sourceUri, ...Object.values(job.prepared ?? {}));
    if (!job.exercise) await untilAnswered(() => tellOfCancellation(job));
  },

  async retryExerciseUpload(id: string) {
    await changeJob(id, (now) =>
      now?.status === 'failed' ? { ...now, status: 'pending', phase: 'queued', error: '' } : undefined,
    );
  },
} satisfies ExerciseUploadWorker;

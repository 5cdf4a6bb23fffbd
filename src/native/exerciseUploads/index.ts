import { appWorker } from './appWorker';
import { keepAppAwake } from './keepAppAwake';
import type { ExerciseUploadWorker, NativeUploadJob, OwnersSession } from './types';

export const exerciseUploadWorker = {
  ...appWorker,
  async startExerciseUpload(job: NativeUploadJob) {
    await appWorker.startExerciseUpload(job);
    await keepAppAwake();
  },
  async resumeExerciseUploads(session: OwnersSession) {
    await appWorker.resumeExerciseUploads(session);
    await keepAppAwake();
  },
  async retryExerciseUpload(id: string) {
    await appWorker.retryExerciseUpload(id);
    await keepAppAwake();
  },
} satisfies ExerciseUploadWorker;

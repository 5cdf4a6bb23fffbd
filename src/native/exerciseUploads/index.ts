import { appWorker } from './appWorker';
import { keepAppAwake } from './keepAppAwake';
import type { ExerciseUploadWorker, NativeUploadJob } from './types';

export const exerciseUploadWorker = {
  ...appWorker,
  async startExerciseUpload(job: NativeUploadJob) {
    await appWorker.startExerciseUpload(job);
    await keepAppAwake();
  },
  async resumeExerciseUploads() {
    await appWorker.resumeExerciseUploads();
    await keepAppAwake();
  },
  async retryExerciseUpload(id: string) {
    await appWorker.retryExerciseUpload(id);
    await keepAppAwake();
  },
} satisfies ExerciseUploadWorker;

import { defineAction } from '@/core/queue/defineAction';

import { startExerciseUpload } from './jobs';
import type { NewExerciseUpload } from './records';

/** Starts an upload as soon as the server can be reached. Until then the recording waits on the device. */
export const shareLater = defineAction<NewExerciseUpload, unknown>('exercise.share', {
  keepsRefused: true,
  // The list of uploads shows what waits.
  change: (shown) => shown,
  async send(upload) {
    await startExerciseUpload(upload);
  },
});

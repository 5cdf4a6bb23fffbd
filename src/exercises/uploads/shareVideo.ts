import { isUnanswered } from '@/core/api/apiRequest';
import { defineAction } from '@/core/queue/defineAction';

import { startExerciseUpload } from './jobs';
import type { NewExerciseUpload } from './records';

/** Starts an upload as soon as the server can be reached. Until then the video waits on the device. */
export const shareLater = defineAction<NewExerciseUpload, unknown>('exercise.share', {
  keepsRefused: true,
  // The list of uploads shows what waits.
  change: (shown) => shown,
  async send(upload) {
    await startExerciseUpload(upload);
  },
});

/**
 * Makes an exercise of a video, which from now on goes its way by itself. Gives the parameters of the list of uploads that
 * mark it there. Rejects when the server refuses it at once.
 */
export async function shareVideo(upload: NewExerciseUpload): Promise<{ jobId?: string }> {
  try {
    return { jobId: (await startExerciseUpload(upload)).id };
  } catch (error) {
    if (!isUnanswered(error)) throw error;
    await shareLater(upload);
    return {};
  }
}

import { ApiRequestError, stopOthers } from '@/core/api/client';
import { rememberViewer } from '@/core/session/viewer';

import { getExerciseProcessingMessage, pollExerciseUntilSettled } from '../processing';
import type { Exercise } from '../records';
import { useExerciseStore } from '../store';
import { prepareExerciseVideoForUpload } from './prepareVideo';
import { createVideoUpload } from './uploadVideo';

export interface VideoToGive {
  exerciseId: string;
  sourceUri: string;
  onStatus(text: string): void;
  /** In per cent of the upload. */
  onProgress(percent: number): void;
}

interface Manner {
  /** Says that the video is on its way. */
  uploadingText: string;
  /** How often the server is asked whether it has processed the video. */
  polls?: number;
}

/**
 * Gives the function that prepares a video and uploads it while somebody looks on. Called again after a lost connection,
 * it begins with the upload.
 */
export function createVideoSender(uploadingText: string): (video: VideoToGive) => Promise<Exercise> {
  let prepared: { name: string; upload: ReturnType<typeof createVideoUpload> } | undefined;

  return async ({ exerciseId, sourceUri, onStatus, onProgress }) => {
    const isSameViewer = rememberViewer();
    const name = `${exerciseId} ${sourceUri}`;
    if (prepared?.name !== name) {
      const video = await prepareExerciseVideoForUpload({ sourceUri, onStatus });
      prepared = { name, upload: createVideoUpload(exerciseId, video) };
    }
    stopOthers(isSameViewer);
    onStatus(uploadingText);
    try {
      const uploaded = await prepared.upload(onProgress);
      prepared = undefined;
      return uploaded;
    } catch (error) {
      // Otherwise it was the files, not the connection.
      if (!(error instanceof ApiRequestError)) prepared = undefined;
      throw error;
    }
  };
}

/** As above, and it waits until the server has processed the video. */
export function createVideoGiver({ uploadingText, polls }: Manner): (video: VideoToGive) => Promise<Exercise> {
  const sendVideo = createVideoSender(uploadingText);

  return async (video) => {
    const uploaded = await sendVideo(video);
    const fetchLatest = () =>
      useExerciseStore.getState().fetchExerciseById(video.exerciseId, ['exercises', 'myExercises']);
    const { exercise, status } = await pollExerciseUntilSettled({
      initialExercise: uploaded,
      fetchLatest,
      onUpdate: (latest) => video.onStatus(getExerciseProcessingMessage(latest) ?? 'Video ready.'),
      maxAttempts: polls,
    });
    if (status === 'failed') throw new Error(exercise?.processingError || 'Video processing failed.');
    return exercise ?? (await fetchLatest()) ?? uploaded;
  };
}

import { ApiRequestError, stopOthers } from '@/core/api/client';
import { rememberViewer } from '@/core/session/viewer';

import { getExerciseProcessingMessage, pollExerciseUntilSettled } from '../processing';
import { normalizeExercise, type Exercise } from '../records';
import { useExerciseStore } from '../store';
import { prepareExerciseVideoForUpload, type PreparedExerciseVideo } from './prepareVideo';
import { uploadExerciseVideo } from './uploadVideo';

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
 * Gives the function that prepares a video, uploads it and waits until the server has processed it, while somebody looks
 * on. Called again after a lost connection, it begins with the upload.
 */
export function createVideoGiver({ uploadingText, polls }: Manner): (video: VideoToGive) => Promise<Exercise> {
  let prepared: { sourceUri: string; video: PreparedExerciseVideo } | undefined;

  const upload = async ({ exerciseId, sourceUri, onStatus, onProgress }: VideoToGive) => {
    const isSameViewer = rememberViewer();
    if (prepared?.sourceUri !== sourceUri) {
      prepared = { sourceUri, video: await prepareExerciseVideoForUpload({ sourceUri, onStatus }) };
    }
    stopOthers(isSameViewer);
    onStatus(uploadingText);
    try {
      const answer = await uploadExerciseVideo(exerciseId, prepared.video, onProgress);
      prepared = undefined;
      return normalizeExercise(answer);
    } catch (error) {
      // Otherwise it was the files, not the connection.
      if (!(error instanceof ApiRequestError)) prepared = undefined;
      throw error;
    }
  };

  return async (video) => {
    const uploaded = await upload(video);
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

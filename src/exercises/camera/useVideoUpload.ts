import { useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { pickVideo } from '@/native/mediaPicker';
import { appAlert } from '@/shell/dialog/appAlert';

import type { Exercise } from '../records';
import { useExerciseStore } from '../store';
import { prepareExerciseVideoForUpload } from './prepareVideo';
import { uploadExerciseVideo } from './uploadVideo';

/** Gives an exercise a video from the device. `progress` is in per cent, and null while nothing is uploaded. */
export function useVideoUpload({ id }: Exercise): { progress: number | null; upload(): Promise<void> } {
  const [progress, setProgress] = useState<number | null>(null);

  const upload = async () => {
    try {
      const picked = await pickVideo({ editing: true });
      if (!picked) return;
      setProgress(0);
      await uploadExerciseVideo(id, await prepareExerciseVideoForUpload({ sourceUri: picked.uri }), setProgress);
      await useExerciseStore.getState().fetchExerciseById(id, ['myExercises']);
    } catch (error) {
      console.warn('Failed to upload exercise video', error);
      appAlert('Failed to upload video', reasonOf(error, ''));
    } finally {
      setProgress(null);
    }
  };
  return { progress, upload };
}

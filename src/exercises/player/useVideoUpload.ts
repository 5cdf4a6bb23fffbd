/*
 * Takes a video from the picker through preparation and upload to a fresh record in the store.
 * `progress` tells the caller which stage it is in: 0 during preparation, up to 99 while sending,
 * 100 while the record is fetched again, and null before and after. A failure at one of these
 * steps ends in the same alert.
 */
import { useState } from 'react';

import { client } from '@/core/client';
import type { FormBody } from '@/native/http/types';
import { pickVideo } from '@/native/videoPicker';
import { appAlert } from '@/shell/dialog/appAlert';

import { appendPreparedExerciseVideo, prepareExerciseVideoForUpload } from '../camera/prepareVideo';
import type { Exercise } from '../records';
import { useExerciseStore } from '../store';

/** Gives an exercise a video from the device. `progress` is in per cent, and null while nothing is uploaded. */
export function useVideoUpload({ id }: Exercise): { progress: number | null; upload(): Promise<void> } {
  const [progress, setProgress] = useState<number | null>(null);

  const upload = async () => {
    try {
      const picked = await pickVideo({ editing: true });
      // Nothing was picked, so no progress is shown and no alert either.
      if (!picked) return;
      setProgress(0);
      const form: FormBody = { parts: [] };
      await appendPreparedExerciseVideo(form, await prepareExerciseVideoForUpload({ sourceUri: picked.uri }));
      await client.post(`/api/exercises/${encodeURIComponent(id)}/upload-video/`, form, {
        // With 995 of 1000 bytes sent, 99.5 rounds to 100 and is held at 99. An unknown total
        // leaves the last value standing.
        onUploadProgress({ loaded, total }) {
          // The server still has to answer when all is sent.
          if (total) setProgress(Math.min(99, Math.round((loaded * 100) / total)));
        },
      });
      setProgress(100);
      await useExerciseStore.getState().fetchExerciseById(id, ['myExercises']);
    } catch (error) {
      console.warn('Failed to upload exercise video', error);
      appAlert('Failed to upload video');
    } finally {
      // Runs after success, failure and an empty pick alike, so the dialog can't stay behind.
      setProgress(null);
    }
  };
  return { progress, upload };
}

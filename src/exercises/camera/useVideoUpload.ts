import { useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { isEndedBySession } from '@/core/api/client';
import { pickVideo } from '@/native/mediaPicker';
import { forgetPicked } from '@/native/mediaPicker/forgetPicked';
import type { PickedFile } from '@/native/mediaPicker/types';
import { appAlert } from '@/shell/dialog/appAlert';

import type { Exercise } from '../records';
import { useExerciseStore } from '../store';
import { createVideoSender } from './giveVideo';

const ignore = () => {};

/** Gives an exercise a video from the device. `progress` is in per cent, and null while nothing is uploaded. */
export function useVideoUpload({ id }: Exercise): { progress: number | null; upload(): Promise<void> } {
  const [progress, setProgress] = useState<number | null>(null);

  const upload = async () => {
    const sendVideo = createVideoSender('');
    const send = async (picked: PickedFile) => {
      setProgress(0);
      try {
        await sendVideo({ exerciseId: id, sourceUri: picked.uri, onStatus: ignore, onProgress: setProgress });
        forgetPicked(picked);
        await useExerciseStore.getState().fetchExerciseById(id, ['myExercises']);
      } catch (error) {
        console.warn('Failed to upload exercise video', error);
        if (isEndedBySession(error)) return;
        appAlert('Failed to upload video', reasonOf(error, ''), [
          { text: 'Cancel', style: 'cancel', onPress: () => forgetPicked(picked) },
          { text: 'Try again', onPress: () => void send(picked) },
        ]);
      } finally {
        setProgress(null);
      }
    };
    try {
      const picked = await pickVideo({ editing: true });
      if (picked) await send(picked);
    } catch (error) {
      console.warn('Failed to pick a video', error);
      appAlert('Failed to upload video', reasonOf(error, ''));
    }
  };
  return { progress, upload };
}

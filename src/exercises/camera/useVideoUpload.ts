/*
 * Sends a picked video to the server for one exercise, then fetches the exercise anew. A fresh
 * pick and one that was lost on the way both lead to `take`, whose inner `send` can run again from
 * the dialog it shows on failure. The picked file is let go once it is sent, or on "Cancel".
 */
import { useState } from 'react';

import { reasonOf } from '@/core/api/apiError';
import { isEndedBySession } from '@/core/api/client';
import { pickVideo } from '@/native/mediaPicker';
import { forgetPicked } from '@/native/mediaPicker/forgetPicked';
import type { PickedFile } from '@/native/mediaPicker/types';
import { appAlert } from '@/shell/dialog/appAlert';
import { pickFor, useLostPick } from '@/shell/lostPick';

import type { Exercise } from '../records';
import { useExerciseStore } from '../store';
import { createVideoSender } from './giveVideo';

const FAILED = 'Failed to upload video';
const ignore = () => {};

/** Gives an exercise a video from the device. `progress` is in per cent, and null while nothing is uploaded. */
export function useVideoUpload({ id }: Exercise): { progress: number | null; upload(): Promise<void> } {
  const [progress, setProgress] = useState<number | null>(null);

  const take = (picked: PickedFile): Promise<void> => {
    // Made once for each picked file and outside `send`, so that a retry goes on with the same
    // sender.
    const sendVideo = createVideoSender('');
    const send = async () => {
      setProgress(0);
      try {
        await sendVideo({ exerciseId: id, sourceUri: picked.uri, onStatus: ignore, onProgress: setProgress });
        forgetPicked(picked);
        await useExerciseStore.getState().fetchExerciseById(id, ['myExercises']);
      } catch (error) {
        console.warn('Failed to upload exercise video', error);
        // No dialog then, and so no retry either; the progress is still cleared below.
        if (isEndedBySession(error)) return;
        appAlert(FAILED, reasonOf(error, ''), [
          { text: 'Cancel', style: 'cancel', onPress: () => forgetPicked(picked) },
          { text: 'Try again', onPress: () => void send() },
        ]);
      } finally {
        setProgress(null);
      }
    };
    return send();
  };
  // Both ways of picking must use the same name, so that a lost video comes back to its own
  // exercise: `exercise:7` for the id 7.
  const place = `exercise:${id}`;
  useLostPick(place, ([picked]) => void take(picked!));

  const upload = async () => {
    try {
      const picked = await pickFor(place, () => pickVideo({ editing: true }));
      if (picked) await take(picked);
    } catch (error) {
      // What fails while sending is caught in `send`, so this is for the picking.
      console.warn('Failed to pick a video', error);
      appAlert(FAILED, reasonOf(error, ''));
    }
  };
  return { progress, upload };
}

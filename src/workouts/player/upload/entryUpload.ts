import { createVideoGiver, type VideoToGive } from '@/exercises/camera/giveVideo';
import { forgetPicked } from '@/native/mediaPicker/forgetPicked';

import { refreshAdded } from '../../picking/refreshAdded';
import { ensureMaterialized } from '../drafts/creation';
import { mediaOf } from '../records';
import { keepOnDevice } from '../saving';
import type { Player } from '../state';

/** Can be called again after it has failed, and then goes on from there. */
export type EntryUpload = (shown: Pick<VideoToGive, 'onStatus' | 'onProgress'>) => Promise<void>;

/** Gives an entry's exercise the video at `sourceUri`. A draft becomes an exercise first. */
export function createEntryUpload(player: Player, key: string, sourceUri: string): EntryUpload {
  const giveVideo = createVideoGiver({ uploadingText: 'Uploading optimized video...' });
  return async (shown) => {
    const { updateExercise, set } = player.getState();
    const exerciseId = await ensureMaterialized(player, key);
    if (!exerciseId) {
      // It is said where the video waits for another attempt.
      set({ saveError: null });
      throw new Error('The exercise could not be created.');
    }
    const exercise = await giveVideo({ ...shown, exerciseId, sourceUri });
    forgetPicked({ uri: sourceUri });
    const { processingStatus, processingError } = exercise;
    updateExercise(exerciseId, { ...mediaOf(exercise), processingStatus, processingError });
    keepOnDevice(player);
    // A server that is still at work gets more time, in which the viewer goes on.
    void refreshAdded(player.getState().workoutId, [exerciseId]);
  };
}

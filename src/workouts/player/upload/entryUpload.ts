import { createVideoGiver, type VideoToGive } from '@/exercises/camera/giveVideo';

import { useStore } from '../../store';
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
    const { processingStatus, processingError } = exercise;
    updateExercise(exerciseId, { ...mediaOf(exercise), processingStatus, processingError });
    keepOnDevice(player);
    const { loadWorkouts, loadWorkoutExercises } = useStore.getState();
    await loadWorkouts();
    await loadWorkoutExercises(player.getState().workoutId, { force: true });
  };
}

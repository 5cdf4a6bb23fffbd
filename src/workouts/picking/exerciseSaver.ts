import { createVideoGiver } from '@/exercises/camera/giveVideo';
import { createExerciseCreator, type ExerciseDescription } from '@/exercises/createExercise';
import { useExerciseStore } from '@/exercises/store';

import { useStore } from '../store';

export interface ExerciseToSave extends ExerciseDescription {
  videoUri: string;
  /** The exercise joins this workout, if any. */
  workoutId?: string;
  /** It was made by an attempt that the app's end interrupted. */
  madeId?: string;
  /** From now on the server has the exercise, if without its video. */
  onMade(exerciseId: string): void;
  onStatus(text: string): void;
  /** In per cent of the upload. */
  onProgress(percent: number): void;
}

/**
 * Gives the function that makes an exercise with its video and resolves with its id. It remembers how far a failed
 * attempt came, and the next one goes on from there: a lost connection never leads to a second exercise.
 */
export function createExerciseSaver(): (exercise: ExerciseToSave) => Promise<string> {
  const createExercise = createExerciseCreator();
  const giveVideo = createVideoGiver({ uploadingText: 'Uploading optimized video…', polls: 10 });
  let doneUri: string | undefined;

  return async (exercise) => {
    const { name, muscleGroup, videoUri, workoutId, madeId, onMade, onStatus, onProgress } = exercise;
    const id = await createExercise({ name, muscleGroup }, madeId);
    onMade(id);
    if (doneUri !== videoUri) await giveVideo({ exerciseId: id, sourceUri: videoUri, onStatus, onProgress });
    doneUri = videoUri;
    const { fetchMyExercises, fetchExerciseById } = useExerciseStore.getState();
    await fetchMyExercises({ isChanged: true });
    await fetchExerciseById(id, ['myExercises']);
    if (workoutId) await useStore.getState().addExerciseToWorkout(workoutId, id);
    return id;
  };
}

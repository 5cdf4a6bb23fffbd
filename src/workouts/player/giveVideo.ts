import { stopOthers } from '@/core/api/client';
import { defineAction } from '@/core/queue/defineAction';
import { EXERCISE_VIDEO_MAX_SECONDS } from '@/exercises/camera/prepareVideo';
import { uploadVideoFor } from '@/exercises/uploads/jobs';
import { EARLY_VIDEO, type EarlyVideo } from '@/exercises/uploads/records';

import { serverIdOf } from './changeWorkout';
import { isServerExercise, type PlayerExerciseEntry } from './records';

const giveLater = defineAction<EarlyVideo & { entry: PlayerExerciseEntry }, unknown>(EARLY_VIDEO, {
  keepsRefused: true,
  // The exercise and the list of uploads show what waits.
  change: (shown) => shown,
  async send({ entry, name, sourceUri }, isCurrent) {
    const id = await serverIdOf(entry);
    stopOthers(isCurrent);
    await uploadVideoFor({ id, name }, sourceUri);
  },
});

/** Gives the exercise of an entry a video. One that was made without reception gets it once the server has it. */
export async function giveVideo(entry: PlayerExerciseEntry, sourceUri: string): Promise<void> {
  const { exerciseId, exercise } = entry;
  const name = exercise.name ?? '';
  if (isServerExercise(exerciseId)) return uploadVideoFor({ id: exerciseId, name }, sourceUri);
  const clip = { sourceUri, startSec: 0, endSec: EXERCISE_VIDEO_MAX_SECONDS };
  await giveLater({ entry, exerciseId, name, comments: '', ...clip });
}

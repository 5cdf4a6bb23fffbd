import { requireOptionalNativeModule } from 'expo';

import type { ExerciseCamera } from './types';

const MODULE = 'AndroidNativeCamera';

/** The app's own module: a full-screen recorder, and a processor that tells no progress and can't be stopped. */
function findModule(): ExerciseCamera {
  const found = requireOptionalNativeModule<ExerciseCamera>(MODULE);
  if (!found) throw new Error(`This build of the app has no camera: its native module ${MODULE} is missing.`);
  return found;
}

export const exerciseCamera = {
  openTrenixCamera: async () => findModule().openTrenixCamera(),
  processExerciseVideo: async (uri, startSec, endSec) => findModule().processExerciseVideo(uri, startSec, endSec),
} satisfies ExerciseCamera;

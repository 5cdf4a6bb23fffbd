/*
 * Signs the exercise features up with the app's registry as soon as it is imported; the two bare
 * imports are there for their effects alone.
 */
import { banners, createActions, startTasks, tidyTasks } from '@/shell/registry';

import { openRecorderFromCreateSheet } from './camera/recordVideo';
import { RecorderHost } from './camera/recorder/RecorderHost';
import { tidyHlsSegmentCache } from './hls/segmentCache';
import './likes';
import { initDb } from './localWorkouts';
import './uploads/shareVideo';
import { initializeExerciseUploads, stopExerciseUploadCoordinator } from './uploads/jobs';

startTasks.add(() => {
  initDb().catch((error: unknown) => console.warn('[workouts] The local workouts could not be opened.', error));
});
// The start is not awaited, so that the function which stops the uploads can be handed back at
// once.
startTasks.add(() => {
  void initializeExerciseUploads();
  return stopExerciseUploadCoordinator;
});
tidyTasks.add(tidyHlsSegmentCache);
createActions.add({ key: 'record', run: (currentPath) => void openRecorderFromCreateSheet(currentPath) });
banners.add({ place: 'over', Banner: RecorderHost });

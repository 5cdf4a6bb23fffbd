import { requireOptionalNativeModule } from 'expo';

import type { ExerciseUploadWorker } from './types';

/** The app's own module. A build without it, or with an older one, lacks operations, which callers ask for first. */
export const exerciseUploadWorker: ExerciseUploadWorker =
  requireOptionalNativeModule<ExerciseUploadWorker>('AndroidNativeCamera') ?? {};

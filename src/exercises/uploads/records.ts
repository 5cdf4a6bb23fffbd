import type { ViewerScope } from '@/core/session/viewer';
import type { ExerciseUploadPhase, ExerciseUploadStatus, FilmedExercise } from '@/native/exerciseUploads/types';

export interface NewExerciseUpload {
  name: string;
  /** The caption. */
  comments: string;
  /** The whole recording; the upload takes the chosen range of it, in seconds. */
  sourceUri: string;
  startSec: number;
  endSec: number;
  /** A picture of the recording. */
  thumbnailUri?: string | null;
}

/** The video of an exercise that the server has yet to make. It waits in the offline queue for that. */
export interface EarlyVideo extends NewExerciseUpload {
  /** The exercise's id on this phone. */
  exerciseId: string;
}
export const EARLY_VIDEO = 'exercise.video';

/** One upload as the app shows it. What opens it to the worker lies in the key store, under its id. */
export interface ExerciseUploadJob extends NewExerciseUpload {
  /** The server's id of the upload, or the phone's own for the video of an `exercise`. */
  id: string;
  /** The exercise that gets the video. Without it, the upload makes one. */
  exercise?: FilmedExercise;
  uploadUrl: string;
  statusUrl: string;
  cancelUrl: string;
  status: ExerciseUploadStatus;
  phase: ExerciseUploadPhase;
  /** Per cent uploaded. */
  progress: number;
  /** Why it failed; empty otherwise. */
  error: string;
  /** Known once the video has arrived. */
  exerciseId: string | null;
  /** The list belongs to the device, a recording's picture to the account that made it. */
  startedBy?: ViewerScope;
  createdAt: number;
  updatedAt: number;
}

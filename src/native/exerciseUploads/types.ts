export type ExerciseUploadStatus = 'pending' | 'running' | 'completed' | 'failed' | 'canceled';
export type ExerciseUploadPhase = 'queued' | 'processing' | 'thumbnail' | 'preview' | 'uploading' | 'accepted';

/** An exercise that exists already. Only its owner may give it a video. */
export interface FilmedExercise {
  id: string;
  owner: string;
}

export interface NativeUploadJob {
  id: string;
  /** What gets the video. Without it, the upload makes an exercise. */
  exercise?: FilmedExercise;
  name: string;
  sourceUri: string;
  startSec: number;
  endSec: number;
  uploadUrl: string;
  statusUrl: string;
  cancelUrl: string;
  /** Kept in the secure key store only, until the job is completed or canceled. Empty for an `exercise`. */
  uploadToken: string;
}

export interface NativeUploadJobState {
  id: string;
  status: ExerciseUploadStatus;
  phase: ExerciseUploadPhase;
  /** Per cent uploaded. */
  progress: number;
  error?: string;
  exerciseId?: string | null;
  updatedAt: number;
}

/** The session of whoever is signed in, which opens their exercises to the worker. */
export interface OwnersSession {
  isOwner(exercise: FilmedExercise): boolean;
  /**
   * Whether the exercise has a video, or the server is at work on one. Renews the session on its way. Rejects with a
   * `NoAnswerError` while that may still be answered later.
   */
  hasVideo(exercise: FilmedExercise): Promise<boolean>;
  /** Null when somebody else has signed in. */
  tokenFor(exercise: FilmedExercise): Promise<string | null>;
}

/** Uploads that go on beside the screens and after a restart. An operation is missing in builds that are too old. */
export interface ExerciseUploadWorker {
  startExerciseUpload?(job: NativeUploadJob): Promise<void>;
  getExerciseUploadJobs?(): Promise<NativeUploadJobState[]>;
  resumeExerciseUploads?(session: OwnersSession): Promise<void>;
  cancelExerciseUpload?(id: string): Promise<void>;
  retryExerciseUpload?(id: string): Promise<void>;
}

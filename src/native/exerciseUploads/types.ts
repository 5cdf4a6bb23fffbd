export type ExerciseUploadStatus = 'pending' | 'running' | 'completed' | 'failed' | 'canceled';
export type ExerciseUploadPhase = 'queued' | 'processing' | 'thumbnail' | 'preview' | 'uploading' | 'accepted';

export interface NativeUploadJob {
  id: string;
  name: string;
  sourceUri: string;
  startSec: number;
  endSec: number;
  uploadUrl: string;
  statusUrl: string;
  cancelUrl: string;
  /** Kept by the worker in the secure key store only, until the job is completed or canceled. */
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

/** Uploads that go on beside the screens and after a restart. An operation is missing in builds that are too old. */
export interface ExerciseUploadWorker {
  startExerciseUpload?(job: NativeUploadJob): Promise<void>;
  getExerciseUploadJobs?(): Promise<NativeUploadJobState[]>;
  resumeExerciseUploads?(): Promise<void>;
  cancelExerciseUpload?(id: string): Promise<void>;
  retryExerciseUpload?(id: string): Promise<void>;
}

export interface CameraRecording {
  /** A local address. */
  uri: string;
  durationMs?: number;
  thumbnailUri?: string;
}

export interface ProcessedVideo {
  /** An optimised MP4 of the chosen range. */
  uri: string;
  /** A JPEG of one of its frames. */
  thumbnailUri: string;
  /** A small GIF of the movement. */
  previewGifUri: string;
}

/** What is being made of a video. */
export type ProcessingStep = 'processing' | 'thumbnail' | 'preview';

/** `code` tells what happened; other failures carry a message that can be shown. */
export interface CameraError extends Error {
  code?: 'E_CANCELLED' | 'E_CAMERA_ALREADY_OPEN';
}

export interface ExerciseCamera {
  /** Opens the full-screen recorder. Rejects with a `CameraError` when it is closed without a recording. */
  openTrenixCamera(): Promise<CameraRecording>;
  /** Cuts the range, in seconds, and makes the three files that an upload needs. */
  processExerciseVideo(
    uri: string,
    startSec: number,
    endSec: number,
    options?: { onStep?(step: ProcessingStep): void; signal?: AbortSignal },
  ): Promise<ProcessedVideo>;
}

/*
 * Turns a chosen part of a video into three checked files and adds them to an upload form. The
 * range is first brought within its limits, then the device processes the video under a time
 * limit, and the files are checked before they are handed out. Adding them to a form checks them
 * again, since time may have passed and the form holds only their addresses.
 */
import { exerciseCamera } from '@/native/exerciseCamera';
import { files } from '@/native/files';
import type { FormBody } from '@/native/http/types';

export const EXERCISE_VIDEO_MAX_SECONDS = 60;
export const EXERCISE_VIDEO_MIN_SECONDS = 0.5;
const PROCESSING_TIMEOUT_MS = 190_000;

/** What an upload sends: three files on the device. */
export interface PreparedExerciseVideo {
  videoUri: string;
  thumbnailUri: string;
  previewGifUri: string;
  processedOnDevice: true;
}

export interface VideoToPrepare {
  sourceUri: string;
  startSec?: number;
  /** Without it the clip is as long as it may be. */
  endSec?: number;
  onStatus?(text: string): void;
}

/** Cuts and shrinks a video for an upload that goes out directly. Rejects with a message for the person. */
export async function prepareExerciseVideoForUpload(video: VideoToPrepare): Promise<PreparedExerciseVideo> {
  const { sourceUri, onStatus } = video;
  const { startSec, endSec } = clipOf(video);
  onStatus?.('Optimizing video on device…');
  const { uri, thumbnailUri, previewGifUri } = await inTime(
    exerciseCamera.processExerciseVideo(sourceUri, startSec, endSec),
  );
  // Empty addresses count as missing too.
  if (!uri || !thumbnailUri || !previewGifUri) {
    throw new Error('Device video processing did not generate all required files');
  }
  const prepared = { videoUri: uri, thumbnailUri, previewGifUri, processedOnDevice: true } as const;
  await checkFiles(prepared);
  onStatus?.('Verified generated video, thumbnail and GIF…');
  return prepared;
}

/** Adds the files, which are read when the form is sent. */
export async function appendPreparedExerciseVideo(form: FormBody, prepared: PreparedExerciseVideo): Promise<void> {
  await checkFiles(prepared);
  // One name joins the three files of an upload. The slice drops the leading "0." of the random
  // number and takes up to eight characters.
  const name = `exercise-video-mobile-${Date.now()}-${Math.random().toString(36).slice(2, 10)}`;
  form.parts.push(
    { name: 'video', file: { uri: prepared.videoUri, name: `${name}.mp4`, type: 'video/mp4' } },
    { name: 'thumbnail', file: { uri: prepared.thumbnailUri, name: `${name}-thumbnail.jpg`, type: 'image/jpeg' } },
    { name: 'previewGif', file: { uri: prepared.previewGifUri, name: `${name}-preview.gif`, type: 'image/gif' } },
    { name: 'processedOnDevice', value: 'true' },
  );
}

/**
 * Brings the range within the limits. A start that is missing, infinite or NaN becomes 0, and an
 * end like that becomes the latest one allowed.
 */
function clipOf({ startSec, endSec }: VideoToPrepare): { startSec: number; endSec: number } {
  const start = Number.isFinite(startSec) ? Math.max(0, startSec!) : 0;
  const latest = start + EXERCISE_VIDEO_MAX_SECONDS;
  // The end is first raised to the shortest clip and then cut to the longest: 10 to 10 gives 10.5,
  // and 10 to 500 gives 70.
  const end = Number.isFinite(endSec) ? Math.max(endSec!, start + EXERCISE_VIDEO_MIN_SECONDS) : latest;
  return { startSec: start, endSec: Math.min(end, latest) };
}

/** The processing itself goes on after that; nobody waits for what it gives. */
function inTime<Result>(processing: Promise<Result>): Promise<Result> {
  // Whichever comes first decides, as a promise settles only once; a later result is ignored.
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('Device video processing timed out')), PROCESSING_TIMEOUT_MS);
    // Clears the timer after success and failure alike, so it doesn't stay pending for the rest of
    // its time.
    processing.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

async function checkFiles(prepared: PreparedExerciseVideo): Promise<void> {
  // The checks run side by side, and the first failure rejects the whole.
  await Promise.all([
    checkFile('processed video', prepared.videoUri),
    checkFile('thumbnail', prepared.thumbnailUri),
    checkFile('preview GIF', prepared.previewGifUri),
  ]);
}

async function checkFile(label: string, uri: string): Promise<void> {
  if (!uri) throw new Error(`Device video processing did not return ${label}`);
  const { exists, size } = await files.info(uri);
  if (!exists) throw new Error(`Generated ${label} does not exist: ${uri}`);
  // A size that isn't known is let through; only a known size of zero or less fails.
  if (size !== undefined && size <= 0) throw new Error(`Generated ${label} is empty: ${uri}`);
}

import { Image } from 'react-native';

import { files } from '@/native/files';

import { hasNativeHalf } from '../libraries';
import type { CameraRecording, ProcessedVideo, ProcessingStep } from './types';
import { findVideoPlace } from './videoFolder';

/** As the browser makes them, but with as many frames a second as the camera took: FFmpeg refuses to change that here. */
const SHORT_SIDE = 720;
const VIDEO = { bitrate: 3_000_000 };
const THUMBNAIL = { maxWidth: 960, maxHeight: 960 };
const PREVIEW = { fps: 8, width: 300 };
const PREVIEW_MS = 3000;

async function loadLibrary() {
  if (!hasNativeHalf('VideoTrim')) throw new Error("This build of the app can't work on videos.");
  return import('react-native-video-trim');
}

/** The library names its files after the second, so each moves away before the next one is made. */
async function take({ outputPath }: { outputPath: string }, to: string): Promise<string> {
  await files.move(outputPath.startsWith('file:') ? outputPath : `file://${outputPath}`, to);
  return to;
}

/** Takes over what the camera wrote: its own folder may be emptied at any time. */
export async function keepPhoneRecording(uri: string): Promise<CameraRecording> {
  const { getFrameAt, isValidFile } = await loadLibrary();
  const place = await findVideoPlace();
  const video = await take({ outputPath: uri }, `${place}.mp4`);
  const { duration } = await isValidFile(video);
  if (duration <= 0) throw new Error('Nothing was recorded. Please try again.');
  const thumbnailUri = await getFrameAt(video, { ...THUMBNAIL, time: 0 }).then(
    (frame) => take(frame, `${place}.jpg`),
    () => undefined,
  );
  return { uri: video, durationMs: duration, thumbnailUri };
}

interface Work {
  onStep?(step: ProcessingStep): void;
  signal?: AbortSignal;
}

/** Nothing ends a step of the library once it has begun. */
export async function cutPhoneVideo(
  uri: string,
  startSec: number,
  endSec: number,
  { onStep, signal }: Work = {},
): Promise<ProcessedVideo> {
  const { compress, getFrameAt, toGif, trim } = await loadLibrary();
  const place = await findVideoPlace();
  const made: string[] = [];
  const make = async (step: ProcessingStep, ending: string, work: () => Promise<{ outputPath: string }>) => {
    if (signal?.aborted) throw new Error('This upload was canceled.');
    onStep?.(step);
    const file = await take(await work(), `${place}${ending}`);
    made.push(file);
    return file;
  };

  const range = { startTime: Math.round(startSec * 1000), endTime: Math.round(endSec * 1000) };
  try {
    // Copied as it is, the clip begins at a key frame before the chosen moment, and says where to begin to look. The
    // encoder heeds that, so a single encoding makes it exact.
    const copied = await make('processing', '.copy.mp4', () => trim(uri, range));
    const shape = await shapeOf((await getFrameAt(copied)).outputPath);
    const video = await make('processing', '.mp4', () => compress(copied, { ...VIDEO, ...shape.limit }));
    await files.delete(copied);
    const middle = (range.endTime - range.startTime) / 2;
    const thumbnailUri = await make('thumbnail', '.jpg', () => getFrameAt(video, { ...THUMBNAIL, time: middle }));
    const width = Math.round(PREVIEW.width * shape.ratio);
    const previewGifUri = await make('preview', '.gif', () => toGif(video, { ...PREVIEW, width, endTime: PREVIEW_MS }));
    return { uri: video, thumbnailUri, previewGifUri };
  } catch (error) {
    await Promise.all(made.map((file) => files.delete(file).catch(() => {})));
    if (signal?.aborted) throw error;
    // The library's own words are a page long.
    console.warn('A video could not be cut', error);
    throw new Error("This phone couldn't prepare the video. Please try again, or record it anew.");
  }
}

/** How much wider than its short side a video is, and what keeps that side within bounds. */
async function shapeOf(framePath: string): Promise<{ ratio: number; limit: { width?: number; height?: number } }> {
  const frame = `file://${framePath}`;
  const { width, height } = await Image.getSize(frame);
  await files.delete(frame);
  const isUpright = width < height;
  const ratio = isUpright ? 1 : width / height;
  // The frame of an upright film that lies on its side in the file is as high as the film is wide.
  if (height <= SHORT_SIDE) return { ratio, limit: {} };
  return { ratio, limit: isUpright ? { width: SHORT_SIDE } : { height: SHORT_SIDE } };
}

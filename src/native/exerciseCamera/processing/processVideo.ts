import { cutVideo } from './cutVideo';
import { openVideo } from './openVideo';
import { makePreview, makeThumbnail } from './pictures';

export interface CutVideo {
  video: Blob;
  thumbnail: Blob;
  preview: Blob;
}

/** Cutting takes most of the time, the pictures the rest. */
const CUTTING_PART = 0.8;

export async function processVideo(
  file: Blob,
  startSec: number,
  endSec: number,
  onProgress: (part: number) => void,
): Promise<CutVideo> {
  const source = await openVideo(file);
  const range = { start: startSec, end: Math.min(endSec, source.durationSec) };
  if (!(range.start < range.end)) throw new Error('The chosen part lies behind the end of the video.');

  const video = await cutVideo(source, range, (part) => onProgress(part * CUTTING_PART));
  const { picture } = await openVideo(video);
  const length = range.end - range.start;
  const thumbnail = await makeThumbnail(picture, length / 2);
  const preview = await makePreview(picture, length, (part) => onProgress(CUTTING_PART + part * (1 - CUTTING_PART)));
  return { video, thumbnail, preview };
}

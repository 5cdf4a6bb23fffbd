import type { ProcessingStep } from '../types';
import { cutVideo } from './cutVideo';
import { openVideo } from './openVideo';
import { makePreview, makeThumbnail } from './pictures';

export interface CutVideo {
  video: Blob;
  thumbnail: Blob;
  preview: Blob;
}

export async function processVideo(
  file: Blob,
  startSec: number,
  endSec: number,
  onStep: (step: ProcessingStep) => void,
): Promise<CutVideo> {
  const source = await openVideo(file);
  const range = { start: startSec, end: Math.min(endSec, source.durationSec) };
  if (!(range.start < range.end)) throw new Error('The chosen part lies behind the end of the video.');

  onStep('processing');
  const video = await cutVideo(source, range);
  onStep('thumbnail');
  const { picture } = await openVideo(video);
  const length = range.end - range.start;
  const thumbnail = await makeThumbnail(picture, length / 2);
  onStep('preview');
  const preview = await makePreview(picture, length);
  return { video, thumbnail, preview };
}

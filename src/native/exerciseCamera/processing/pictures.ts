import { CanvasSink, type InputVideoTrack, type WrappedCanvas } from 'mediabunny';

import { sizeWithin } from './cutVideo';
import { MovingGif } from './movingGif';

const THUMBNAIL_SHORT_SIDE = 540;
const PREVIEW = { shortSide: 300, seconds: 3, framesPerSecond: 8 };

async function canvasesOf(video: InputVideoTrack, shortSide: number): Promise<CanvasSink> {
  const size = sizeWithin(shortSide, await video.getDisplayWidth(), await video.getDisplayHeight());
  return new CanvasSink(video, { ...size, fit: 'fill', poolSize: 1 });
}

/** Elsewhere than in a worker it would be an element of the page. */
const canvasOf = (frame: WrappedCanvas) => frame.canvas as OffscreenCanvas;

/** A JPEG of what shows at this time. */
export async function makeThumbnail(video: InputVideoTrack, atSec: number): Promise<Blob> {
  const frame = await (await canvasesOf(video, THUMBNAIL_SHORT_SIDE)).getCanvas(atSec);
  if (!frame) throw new Error('This video has no picture at the chosen place.');
  return canvasOf(frame).convertToBlob({ type: 'image/jpeg', quality: 0.85 });
}

/** A GIF of the beginning, small enough for a page full of them. */
export async function makePreview(video: InputVideoTrack, durationSec: number): Promise<Blob> {
  const { shortSide, seconds, framesPerSecond } = PREVIEW;
  const count = Math.ceil(Math.min(seconds, durationSec) * framesPerSecond);
  const times = Array.from({ length: count }, (_, index) => index / framesPerSecond);
  const gif = new MovingGif(1000 / framesPerSecond);
  for await (const frame of (await canvasesOf(video, shortSide)).canvasesAtTimestamps(times)) {
    if (!frame) continue;
    const canvas = canvasOf(frame);
    gif.add(canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height));
  }
  return new Blob([gif.finish()], { type: 'image/gif' });
}

import { BufferTarget, Conversion, Mp4OutputFormat, Output, WebMOutputFormat } from 'mediabunny';

import { openVideo } from './openVideo';
import { makeThumbnail } from './pictures';

export interface FinishedRecording {
  video: Blob;
  poster: Blob;
  durationMs: number;
}

/**
 * Browsers write a recording as it comes: without its length, and without the table by which players jump. This adds
 * both, and leaves picture and sound as they are.
 */
export async function finishRecording(recorded: Blob): Promise<FinishedRecording> {
  const { input } = await openVideo(recorded);
  const isWebM = (await input.getMimeType()).startsWith('video/webm');
  const format = isWebM ? new WebMOutputFormat() : new Mp4OutputFormat();
  const target = new BufferTarget();
  const conversion = await Conversion.init({ input, output: new Output({ format, target }), showWarnings: false });
  await conversion.execute();

  const video = new Blob([target.buffer!], { type: format.mimeType });
  const { picture, durationSec } = await openVideo(video);
  const poster = await makeThumbnail(picture, await picture.getFirstTimestamp());
  return { video, poster, durationMs: Math.round(durationSec * 1000) };
}

import { BufferTarget, canEncodeAudio, Conversion, Mp4OutputFormat, Output, Quality } from 'mediabunny';

import type { OpenVideo } from './openVideo';

const MAX_SHORT_SIDE = 720;
const MAX_FRAMES_PER_SECOND = 30;

/** Makes an MP4 of the range, of at most 720p. */
export async function cutVideo({ input, picture }: OpenVideo, trim: { start: number; end: number }): Promise<Blob> {
  const { averagePacketRate } = await picture.computePacketStats(100);
  // AAC plays everywhere, but some browsers can't make it. Opus plays in all current ones, and the server makes AAC of
  // it together with the smaller sizes.
  const soundCodec = (await canEncodeAudio('aac')) ? 'aac' : 'opus';
  const target = new BufferTarget();
  const conversion = await Conversion.init({
    input,
    // With its table of contents first, a file begins to play before it has arrived whole.
    output: new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target }),
    trim,
    tracks: 'primary',
    video: {
      ...sizeWithin(MAX_SHORT_SIDE, await picture.getDisplayWidth(), await picture.getDisplayHeight()),
      fit: 'fill',
      frameRate: averagePacketRate > MAX_FRAMES_PER_SECOND ? MAX_FRAMES_PER_SECOND : undefined,
      codec: 'avc',
      quality: new Quality('high'),
      // Copied as it is, the clip could only begin at a key frame, seconds before the chosen moment.
      forceTranscode: true,
    },
    audio: async (track) => ((await track.getCodec()) === 'aac' ? {} : { codec: soundCodec }),
    // Where and with which device it was recorded is nobody's business.
    tags: {},
    showWarnings: false,
  });
  if (!conversion.utilizedTracks.includes(picture)) throw new Error("This browser can't make videos for an upload.");
  await conversion.execute();
  return new Blob([target.buffer!], { type: 'video/mp4' });
}

/** Never larger than it was, and even on both sides, which the encoder asks for. */
export function sizeWithin(shortSide: number, width: number, height: number): { width: number; height: number } {
  const scale = Math.min(1, shortSide / Math.min(width, height));
  const even = (side: number) => Math.max(2, Math.round((side * scale) / 2) * 2);
  return { width: even(width), height: even(height) };
}

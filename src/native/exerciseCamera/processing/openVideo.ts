import { ALL_FORMATS, BlobSource, Input, type InputVideoTrack } from 'mediabunny';

export interface OpenVideo {
  input: Input;
  picture: InputVideoTrack;
  durationSec: number;
}

/** Rejects with words for the person who chose the file. */
export async function openVideo(file: Blob): Promise<OpenVideo> {
  const input = new Input({ formats: ALL_FORMATS, source: new BlobSource(file) });
  // What is neither video nor sound rejects, a song has no picture, and half a file may have no moment of it.
  const picture = await input.getPrimaryVideoTrack().catch(() => null);
  const durationSec = await picture?.computeDuration();
  if (!picture || !durationSec) throw new Error('This file is not a video that can be played.');
  if (!(await picture.canDecode())) throw new Error("This browser can't read this kind of video.");
  return { input, picture, durationSec };
}

import { logFailure } from '@/core/logFailure';
import { findVideoPlace } from '@/native/exerciseCamera/videoFolder';
import { files } from '@/native/files';

const ENDING = /\.\w+$/;
const COPY = /-picked\.\w+$/;
/** Whether the video came from elsewhere, and is still there. */
export const isKeptCopy = (uri: string): boolean => COPY.test(uri);

/**
 * What a picker or another app gives goes with the page, or when the phone needs room. Gives the address of a copy that
 * stays until its upload is over; a copy is its own. `fileName` has the ending where the address lacks it.
 */
export async function keepVideo(uri: string, fileName = uri): Promise<string> {
  if (isKeptCopy(uri)) return uri;
  try {
    const copy = `${await findVideoPlace()}-picked${ENDING.exec(fileName)?.[0] ?? '.mp4'}`;
    await files.copy(uri, copy);
    return copy;
  } catch (error) {
    logFailure('A video could not be kept', error);
    throw new Error('This device could not keep the video. Is there enough space left?');
  }
}

/** For a copy that nobody wants any more. Leaves other files alone. */
export function dropKeptVideo(uri: string): void {
  if (isKeptCopy(uri)) files.delete(uri).catch((error: unknown) => logFailure('A video stays on the device', error));
}

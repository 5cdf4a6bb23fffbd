import { logFailure } from '@/core/logFailure';
import { findVideoPlace } from '@/native/exerciseCamera/videoFolder';
import { files } from '@/native/files';
import { forgetPicked } from '@/native/mediaPicker/forgetPicked';
import type { PickedFile } from '@/native/mediaPicker/types';

const ENDING = /\.\w+$/;
const COPY = /-picked\.\w+$/;

/** What a picker gives goes with the page, or when the phone needs room. Gives the address of a copy that stays. */
export async function keepPickedVideo(picked: PickedFile): Promise<string> {
  const { uri, fileName = uri } = picked;
  try {
    const copy = `${await findVideoPlace()}-picked${ENDING.exec(fileName)?.[0] ?? '.mp4'}`;
    await files.copy(uri, copy);
    forgetPicked(picked);
    return copy;
  } catch (error) {
    logFailure('This device could not keep a picked video', error);
    return uri;
  }
}

/** For a copy whose video has arrived, or that nobody wants any more. Leaves other files alone. */
export function dropPickedVideo(uri: string): void {
  if (COPY.test(uri)) files.delete(uri).catch((error: unknown) => logFailure('A video stays on the device', error));
}

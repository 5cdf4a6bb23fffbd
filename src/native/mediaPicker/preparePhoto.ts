import { photoResizer } from '../photoResizer';
import type { PhotoLimits, ResizedPhoto } from '../photoResizer/types';
import { forgetPicked } from './forgetPicked';
import type { PickedFile } from './types';

/** In pixels: more than a phone shows of it. */
const LONGEST_SIDE = 2048;
const QUALITY = 0.85;

export const cantRead = (names: string): string => `This device can't read ${names}.`;

/**
 * Every photo that goes to others passes through here as soon as it is picked. Phones and browsers know more kinds of
 * pictures than a server takes, and a poor line carries a camera's original for minutes: it becomes an upright JPEG of a
 * tenth of the size. Rejects, in words, for what is no photo.
 */
export async function preparePhoto(
  picked: Pick<PickedFile, 'uri' | 'fileName'>,
  { square }: Pick<PhotoLimits, 'square'> = {},
): Promise<ResizedPhoto> {
  try {
    return await photoResizer.resize(picked.uri, { longestSide: LONGEST_SIDE, quality: QUALITY, square });
  } catch (error) {
    console.warn('A picked photo could not be prepared', error);
    throw new Error(cantRead(picked.fileName ?? 'this photo'), { cause: error });
  } finally {
    forgetPicked(picked);
  }
}

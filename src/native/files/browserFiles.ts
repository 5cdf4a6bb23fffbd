// Where the browser version keeps files. public/sw.js finds them there when a page asks for their addresses.
import { fileCache } from './fileCache';
import { canWriteFiles, fileSystem } from './fileSystem';
import type { FilePlace } from './place.types';

let found: Promise<readonly FilePlace[]> | undefined;

/**
 * New files go to the first. Private windows and Safari before version 26 have only the cache, and what lies there is
 * still found once the browser has learned to write files.
 */
export const findPlaces = () =>
  (found ??= canWriteFiles().then((canWrite) => (canWrite ? [fileSystem, fileCache] : [fileCache])));

export async function placeWith(uri: string): Promise<FilePlace> {
  const places = await findPlaces();
  for (const place of places) if ((await place.info(uri)).exists) return place;
  return places[0]!;
}

/** What a picker gave lies in the page's memory. */
export const isInMemory = (uri: string) => /^(blob|data):/.test(uri);

/** Nothing is read before somebody needs it. */
export const readFile = async (uri: string): Promise<Blob> =>
  isInMemory(uri) ? (await fetch(uri)).blob() : (await placeWith(uri)).read(uri);

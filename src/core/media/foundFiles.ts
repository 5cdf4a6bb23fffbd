import { mediaCacheKeyForUrl } from './cacheKey';

/** So long a file that was found counts as being there. */
const TRUST_MS = 60_000;

/** The files that were found since the app started, by their keys. */
const found = new Map<string, { file: string; foundAt: number }>();

export const rememberFile = (key: string, file: string): void => void found.set(key, { file, foundAt: Date.now() });

/** For a file that goes, or a folder with all that is in it. */
export function forgetFiles(uri: string): void {
  for (const [key, { file }] of found) if (file.startsWith(uri)) found.delete(key);
}

/**
 * The file of a picture that has been shown before, without waiting: a row that scrolls back into sight would otherwise
 * load the remote picture first. Whoever finds `isSure` false should look for the file again.
 */
export function recallFile(address: string): { file: string; isSure: boolean } | undefined {
  const known = found.get(mediaCacheKeyForUrl(address));
  return known && { file: known.file, isSure: Date.now() - known.foundAt < TRUST_MS };
}

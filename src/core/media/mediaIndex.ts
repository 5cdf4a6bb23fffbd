import { files } from '@/native/files';

import { createCacheIndex } from './cacheIndex';
import { forgetFiles } from './foundFiles';

export interface MediaCacheEntry {
  /** The entry's key: the address without its signature, for one viewer. */
  remoteUrl: string;
  localUri: string;
  /** Bytes, as last measured. */
  size: number;
  /** Epoch milliseconds, like `lastAccessed`. */
  createdAt: number;
  lastAccessed: number;
}

export const MEDIA_FOLDER = `${files.cacheFolder}trenix-media-cache/`;

export const mediaIndex = createCacheIndex<MediaCacheEntry>('@trenix:media-cache-index:v1');

/** The size of an entry's file; null when the file is gone. */
export async function measure({ localUri, size = 0 }: MediaCacheEntry): Promise<number | null> {
  try {
    const found = await files.info(localUri);
    return found.exists ? (found.size ?? size) : null;
  } catch {
    return null;
  }
}

/** A file that stays although it should go costs room and nothing else. */
export function removeFile(uri: string): Promise<void> {
  forgetFiles(uri);
  return files.delete(uri).catch(() => {});
}

/** Whether the index still names the file that was seen before a wait, and no newer one. */
export const isUnchanged = (now: MediaCacheEntry | undefined, seen: MediaCacheEntry): boolean =>
  now?.localUri === seen.localUri && now.createdAt === seen.createdAt;

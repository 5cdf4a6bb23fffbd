import { registerViewerCache } from '../session/viewerCaches';
import { mediaCacheKeyForUrl } from './cacheKey';
import { isUnchanged, MEDIA_FOLDER, measure, mediaIndex, removeFile, type MediaCacheEntry } from './mediaIndex';
import { freeDiskBytes, getMediaCacheSettings, storeMediaCacheSettings, type MediaCacheSettings } from './settings';

export interface MediaCacheStats {
  maxBytes: number;
  usedBytes: number;
  itemCount: number;
  /** Null when the device doesn't tell. */
  freeDiskBytes: number | null;
}

/** Small pictures would fill the index long before they fill the device, and every use of one writes the whole index. */
const MOST_FILES = 3000;

/** Removes the files that were not used for the longest time until the rest keeps to the limit. */
export async function enforceMediaCacheLimit(limitBytes?: number, protectedKeys: readonly string[] = []) {
  const limit = limitBytes || (await getMediaCacheSettings()).maxBytes;
  const entries = Object.entries(await mediaIndex.read());
  entries.sort(([, a], [, b]) => (a.lastAccessed ?? 0) - (b.lastAccessed ?? 0));
  let total = entries.reduce((sum, [, { size = 0 }]) => sum + size, 0);
  const removed: [string, MediaCacheEntry][] = [];
  for (const [key, entry] of entries) {
    if (total <= limit && entries.length - removed.length <= MOST_FILES) break;
    if (protectedKeys.includes(key)) continue;
    // The file goes first: whoever asks for it from now on fetches it anew, and that new entry stays.
    await removeFile(entry.localUri);
    total -= entry.size ?? 0;
    removed.push([key, entry]);
  }
  if (removed.length === 0) return;
  await correct((entries) => {
    for (const [key, entry] of removed) if (isUnchanged(entries[key], entry)) delete entries[key];
  });
}

/** An index that can't be stored now names files that are gone; whoever looks for one finds that out. */
const correct: typeof mediaIndex.change = (edit) => mediaIndex.change(edit).catch(() => {});

/** Measures every file, and forgets those that are gone. */
export async function getMediaCacheStats(): Promise<MediaCacheStats> {
  const entries = Object.entries(await mediaIndex.read());
  const sizes = await Promise.all(entries.map(([, entry]) => measure(entry)));
  await correct((current) => {
    for (const [place, [key, seen]] of entries.entries()) {
      const size = sizes[place] ?? null;
      if (!isUnchanged(current[key], seen)) continue;
      if (size === null) delete current[key];
      else current[key] = { ...current[key]!, size };
    }
  });
  const found = sizes.filter((size) => size !== null);
  return {
    maxBytes: (await getMediaCacheSettings()).maxBytes,
    usedBytes: found.reduce((sum, size) => sum + size, 0),
    itemCount: found.length,
    freeDiskBytes: await freeDiskBytes(),
  };
}

export async function saveMediaCacheSettings(change: Partial<MediaCacheSettings>): Promise<MediaCacheSettings> {
  const settings = await storeMediaCacheSettings(change);
  await enforceMediaCacheLimit(settings.maxBytes);
  return settings;
}

/** Removes the pictures at these addresses, as the viewer has them. */
export async function forgetMedia(addresses: readonly (string | null)[]): Promise<void> {
  const keys = addresses.flatMap((address) => (address ? mediaCacheKeyForUrl(address) : []));
  const entries = await mediaIndex.read();
  await Promise.all(keys.map((key) => entries[key] && removeFile(entries[key].localUri)));
  await correct((current) => keys.forEach((key) => delete current[key]));
}

/** Removes the pictures of every viewer; the settings stay. */
export const clearMediaCache = (): Promise<void> => mediaIndex.clear(() => removeFile(MEDIA_FOLDER));

registerViewerCache(clearMediaCache);

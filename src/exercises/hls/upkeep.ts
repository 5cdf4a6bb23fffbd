import { getMediaCacheSettings } from '@/core/media/settings';
import { registerViewerCache } from '@/core/session/viewerCaches';

import { exerciseIdOf } from './cacheKey';
import {
  fileExists,
  forgetEntries,
  HLS_FOLDER,
  hlsIndex,
  isExpired,
  measureFolder,
  removeFolder,
  type HlsCacheEntry,
} from './entries';
import { forgetUris } from './knownUris';

export interface HlsCacheStats {
  usedBytes: number;
  itemCount: number;
  segmentCount: number;
}

/** Removes expired copies, and those that were not used for the longest time until the rest keeps to the limit. */
export async function enforceHlsSegmentCacheLimit(
  limitBytes?: number,
  protectedKeys: readonly string[] = [],
): Promise<void> {
  const limit = limitBytes || (await getMediaCacheSettings()).maxBytes;
  const entries = Object.values(await hlsIndex.read()).sort((a, b) => a.lastAccessed - b.lastAccessed);
  let total = entries.reduce((sum, { size = 0 }) => sum + size, 0);
  const removed: HlsCacheEntry[] = [];
  for (const entry of entries) {
    if (isExpired(entry) || (total > limit && !protectedKeys.includes(entry.cacheKey))) {
      await removeFolder(entry.dirUri);
      total -= entry.size ?? 0;
      removed.push(entry);
    }
    if (total <= limit) break;
  }
  await forget(removed);
}

/** Measures every copy, and forgets those that are expired or gone. */
export async function getHlsSegmentCacheStats(): Promise<HlsCacheStats> {
  const stats: HlsCacheStats = { usedBytes: 0, itemCount: 0, segmentCount: 0 };
  const gone: HlsCacheEntry[] = [];
  const sizes = new Map<string, number>();
  for (const entry of Object.values(await hlsIndex.read())) {
    if (isExpired(entry) || !(await fileExists(entry.localMasterUri))) {
      await removeFolder(entry.dirUri);
      gone.push(entry);
      continue;
    }
    const size = await measureFolder(entry.dirUri);
    sizes.set(entry.cacheKey, size);
    stats.usedBytes += size;
    stats.itemCount += 1;
    stats.segmentCount += entry.segmentCount ?? 0;
  }
  await forget(gone);
  await hlsIndex.change((entries) => {
    for (const [key, size] of sizes) if (entries[key]) entries[key] = { ...entries[key], size };
  });
  return stats;
}

async function forget(gone: readonly HlsCacheEntry[]): Promise<void> {
  if (gone.length === 0) return;
  forgetUris(gone);
  await forgetEntries(gone);
}

/** Removes what the device has of an exercise's streams. */
export async function forgetStreamsOf(exerciseId: string): Promise<void> {
  const entries = Object.values(await hlsIndex.read());
  const own = entries.filter(({ remoteMasterUrl }) => exerciseIdOf(remoteMasterUrl) === exerciseId);
  await Promise.all(own.map(({ dirUri }) => removeFolder(dirUri)));
  await forget(own);
}

let clearings = 0;

/** Remembers the cache of this moment. The function it gives answers whether that was emptied meanwhile. */
export function watchClearing(): () => boolean {
  const seen = clearings;
  return () => seen !== clearings;
}

/** Removes the streams of every viewer. */
export function clearHlsSegmentCache(): Promise<void> {
  clearings += 1;
  forgetUris();
  return hlsIndex.clear(() => removeFolder(HLS_FOLDER));
}

registerViewerCache(clearHlsSegmentCache);

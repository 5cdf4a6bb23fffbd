import { clearJsonCache, getJsonCacheStats, type JsonCacheStats } from '@/core/cache/jsonCache';
import { getMediaCacheSettings, type MediaCacheSettings } from '@/core/media/settings';
import { clearMediaCache, getMediaCacheStats, saveMediaCacheSettings, type MediaCacheStats } from '@/core/media/upkeep';
import {
  clearHlsSegmentCache,
  enforceHlsSegmentCacheLimit,
  getHlsSegmentCacheStats,
  type HlsCacheStats,
} from '@/exercises/hls/upkeep';

export interface CacheStatus {
  media: MediaCacheStats;
  hls: HlsCacheStats;
  json: JsonCacheStats;
  settings: MediaCacheSettings;
}

/** What the device keeps, of everybody who has used it. */
export async function loadCacheStatus(): Promise<CacheStatus> {
  const [media, hls, json, settings] = await Promise.all([
    getMediaCacheStats(),
    getHlsSegmentCacheStats(),
    getJsonCacheStats(),
    getMediaCacheSettings(),
  ]);
  return { media, hls, json, settings };
}

/** The limit binds the pictures and the videos, each on their own. */
export async function updateCacheSettings(change: Partial<MediaCacheSettings>): Promise<void> {
  const { maxBytes } = await saveMediaCacheSettings(change);
  await enforceHlsSegmentCacheLimit(maxBytes);
}

export type CacheKind = 'media' | 'data' | 'all';

/** What waits to be sent is no cache and stays. */
export async function clearCaches(kind: CacheKind): Promise<void> {
  if (kind !== 'data') {
    await clearMediaCache();
    await clearHlsSegmentCache();
  }
  if (kind !== 'media') await clearJsonCache();
}

import { hlsSegmentCacheKeyForExercise } from '@/exercises/hls/cacheKey';
import { useCachedHlsUri } from '@/exercises/hls/useCachedHlsUri';

import type { MediaPrefetchLimits } from './prefetchPolicy';
import type { PlaylistSlot } from './slots';

/** What has gone wrong with the current film. */
export interface FilmFailures {
  /** The beginning that is stored on the device: the stream is played as it comes. */
  localHlsFailed: boolean;
  /** The stream: the progressive film is played. */
  hlsFailed: boolean;
}
export const noFailures: FilmFailures = { localHlsFailed: false, hlsFailed: false };

export interface ResolvedPlaylistSource {
  slotKey?: string;
  source?: { uri: string };
  sourceUri?: string;
  rawHlsUrl?: string;
  videoUrl?: string;
  usingHls: boolean;
}

/**
 * What a slot is played from: the stream with its beginning on the device, the stream, or the progressive film. Nothing
 * while the beginning is being looked for, which takes less time than changing over later.
 */
export function useResolvedWorkoutPlaylistSource(
  slot: PlaylistSlot | undefined,
  { failures, preload, limits }: { failures: FilmFailures; preload: boolean; limits: MediaPrefetchLimits },
): ResolvedPlaylistSource {
  const { hlsUrl, videoUrl } = slot?.meta ?? {};
  const stream = failures.hlsFailed ? undefined : hlsUrl;
  const cachedUri = useCachedHlsUri(stream, {
    download: preload,
    cacheKey: hlsSegmentCacheKeyForExercise(slot?.meta),
    segmentLimit: limits.hlsSegmentLimit,
    variantLimit: limits.hlsVariantLimit,
    variantConcurrency: limits.hlsVariantConcurrency,
  });
  const sourceUri = (stream ? (failures.localHlsFailed ? stream : cachedUri) : videoUrl) ?? undefined;
  return {
    slotKey: slot?.slotKey,
    source: sourceUri ? { uri: sourceUri } : undefined,
    sourceUri,
    rawHlsUrl: hlsUrl,
    videoUrl,
    usingHls: Boolean(stream && sourceUri),
  };
}

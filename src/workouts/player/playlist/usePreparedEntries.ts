import { useEffect } from 'react';

import { prefetchMediaCache } from '@/core/media/mediaCache';
import { hlsSegmentCacheKeyForExercise } from '@/exercises/hls/cacheKey';
import { prefetchHlsSegmentCache } from '@/exercises/hls/segmentCache';

import { afterMoving } from '../afterMoving';
import { exerciseMetaOf } from '../currentExercise';
import { usePlayer } from '../state';
import type { MediaPrefetchLimits } from './prefetchPolicy';

/** Until then the line belongs to the film that begins to play. */
const DELAY_MS = 100;

/**
 * Stores pictures and films' beginnings of the exercises that follow, and then of the current one: that comes over the
 * network, and would be missing the next time without reception.
 */
export function usePreparedEntries(limits: MediaPrefetchLimits): void {
  const workoutId = usePlayer((player) => player.workoutId);
  const entries = usePlayer((player) => player.entries);
  const index = usePlayer((player) => player.currentIndex);
  useEffect(
    () =>
      afterMoving(() => {
        const metasOf = (lookahead: number) =>
          [...entries.slice(index + 1, index + 1 + lookahead), ...entries.slice(index, index + 1)].map((entry) =>
            exerciseMetaOf(workoutId, entry),
          );
        void prefetchMediaCache(
          metasOf(limits.posterLookahead).map((meta) => meta?.thumbnailMediumUrl ?? meta?.thumbnailUrl),
          { limit: limits.mediaConcurrency + 1 },
        );
        prefetchHlsSegmentCache(
          metasOf(limits.hlsLookahead).map((meta) => ({
            url: meta?.hlsUrl,
            cacheKey: hlsSegmentCacheKeyForExercise(meta),
          })),
          {
            segmentLimit: limits.hlsSegmentLimit,
            variantLimit: limits.hlsVariantLimit,
            concurrency: limits.hlsConcurrency,
            variantConcurrency: limits.hlsVariantConcurrency,
          },
        ).catch(() => {});
      }, DELAY_MS),
    [workoutId, entries, index, limits],
  );
}

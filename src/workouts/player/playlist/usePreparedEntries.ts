import { useEffect } from 'react';

import { prefetchMediaCache } from '@/core/media/mediaCache';
import { hlsSegmentCacheKeyForExercise } from '@/exercises/hls/cacheKey';
import { prefetchHlsSegmentCache } from '@/exercises/hls/segmentCache';

import { afterMoving } from '../afterMoving';
import { exerciseMetaOf } from '../currentExercise';
import { usePlayer } from '../state';
import type { MediaPrefetchLimits } from './prefetchPolicy';

/** The film that plays now comes first. */
const DELAY_MS = 100;

/** Stores pictures and films' beginnings of the exercises that follow. */
export function usePreparedEntries(limits: MediaPrefetchLimits): void {
  const workoutId = usePlayer((player) => player.workoutId);
  const entries = usePlayer((player) => player.entries);
  const index = usePlayer((player) => player.currentIndex);
  useEffect(
    () =>
      afterMoving(() => {
        const following = entries
          .slice(index + 1, index + 1 + limits.posterLookahead)
          .map((entry) => exerciseMetaOf(workoutId, entry));
        void prefetchMediaCache(
          following.map((meta) => meta?.thumbnailMediumUrl ?? meta?.thumbnailUrl),
          { limit: limits.mediaConcurrency },
        );
        prefetchHlsSegmentCache(
          following
            .slice(0, limits.hlsLookahead)
            .map((meta) => ({ url: meta?.hlsUrl, cacheKey: hlsSegmentCacheKeyForExercise(meta) })),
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

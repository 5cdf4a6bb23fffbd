/*
 * Fetches thumbnails and stream beginnings ahead for the neighbours of the current exercise. The
 * work waits for an idle moment and is planned anew when the list or the index changes.
 */
import { useEffect } from 'react';

import { prefetchMediaCache } from '@/core/media/mediaCache';
import { runWhenIdle } from '@/native/idle';

import { hlsSegmentCacheKeyForExercise } from '../hls/cacheKey';
import { prefetchHlsSegmentCache } from '../hls/segmentCache';
import type { Exercise } from '../records';
import { STORED_BEGINNING } from './storedBeginning';

const LOOKAHEAD = 3;

type Film = Pick<Exercise, 'id' | 'hlsUrl' | 'hlsVersion' | 'thumbnailUrl'>;

/** Stores pictures and beginnings of the exercises that are likely to be played next. */
export function usePreparedNeighbours(exercises: readonly Film[], index: number): void {
  useEffect(
    () =>
      // The film that plays now comes first.
      runWhenIdle(() => {
        // At index 4 this takes 5, 6 and 7, then 3 for a step back; at index 0 nothing comes
        // before.
        const following = exercises.slice(index + 1, index + 1 + LOOKAHEAD);
        const likely = [...following, ...exercises.slice(Math.max(0, index - 1), index)];
        void prefetchMediaCache(likely.map(({ thumbnailUrl }) => thumbnailUrl));
        // Key and limits are those that `Film` asks with. Nobody waits for the result, so a
        // failure is dropped.
        prefetchHlsSegmentCache(
          likely.map((exercise) => ({ url: exercise.hlsUrl, cacheKey: hlsSegmentCacheKeyForExercise(exercise) })),
          { ...STORED_BEGINNING, concurrency: 3 },
        ).catch(() => {});
      }),
    [exercises, index],
  );
}

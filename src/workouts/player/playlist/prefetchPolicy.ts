import { useState } from 'react';

/** How much of the exercises around the current one is made ready. */
export interface MediaPrefetchLimits {
  /** How many of the following exercises get their picture, and their film's beginning. */
  posterLookahead: number;
  hlsLookahead: number;
  /** How many at a time. */
  mediaConcurrency: number;
  hlsConcurrency: number;
  /** How much of each film. */
  hlsVariantLimit: number;
  hlsVariantConcurrency: number;
  hlsSegmentLimit: number;
  /** Whether the films beside the current one are loaded by the view itself. */
  allowAdjacentVideoPreload: boolean;
}

const limits = {
  constrained: {
    posterLookahead: 1,
    hlsLookahead: 1,
    mediaConcurrency: 1,
    hlsConcurrency: 1,
    hlsVariantLimit: 1,
    hlsVariantConcurrency: 1,
    hlsSegmentLimit: 1,
    allowAdjacentVideoPreload: false,
  },
  generous: {
    posterLookahead: 3,
    hlsLookahead: 3,
    mediaConcurrency: 3,
    hlsConcurrency: 3,
    hlsVariantLimit: 3,
    hlsVariantConcurrency: 2,
    hlsSegmentLimit: 1,
    allowAdjacentVideoPreload: true,
  },
} as const satisfies Record<string, MediaPrefetchLimits>;

/** Reception in a gym is bad: it belongs to the film that plays. */
export const currentMediaPrefetchPolicy = (): string => 'constrained';

export const mediaPrefetchLimits = (policy: string): MediaPrefetchLimits =>
  policy === 'constrained' ? limits.constrained : limits.generous;

/** Read once, so that the films don't change their source while they play. */
export const useMediaPrefetchPolicy = (): string => useState(currentMediaPrefetchPolicy)[0];

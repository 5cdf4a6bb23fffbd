/*
 * Returns fixed values: not liked, zero likes, and one shared function that does nothing for each
 * action, so calling them changes no state.
 */
import type { MetricField } from '../records';

export interface PlayerEdits {
  isLiked: boolean;
  likeCount: number;
  toggleLike(): void;
  pressMetric(field: MetricField): void;
  openNotes(): void;
  openHistory(): void;
  goBack(): void;
  finish(): void;
}

export function usePlayerEdits(): PlayerEdits {
  const nothing = () => {};
  return {
    isLiked: false,
    likeCount: 0,
    toggleLike: nothing,
    pressMetric: nothing,
    openNotes: nothing,
    openHistory: nothing,
    goBack: nothing,
    finish: nothing,
  };
}

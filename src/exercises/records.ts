/*
 * Turns an exercise as the server sent it into the record that is typed here. Each of the fields
 * set by name is read from the same raw answer, either directly or by a helper for media or
 * processing, so none depends on another's result. Nothing is kept between calls, and the answer
 * itself is not changed.
 */
import { read } from '@/core/api/fields';

import {
  exerciseHlsReady,
  exerciseHlsUrl,
  exerciseHlsVersion,
  exercisePreviewGifUrl,
  exerciseThumbnailMediumUrl,
  exerciseThumbnailSmallUrl,
  exerciseThumbnailUrl,
  exerciseVideoUrl,
} from './media';
import { type ExerciseProcessingStatus, normalizeExerciseProcessingStatus } from './processing';

/** Addresses are absolute. Beside these fields a record keeps everything else that the server sent. */
export interface Exercise {
  id: string;
  /**
   * Comes through from the answer as it is, like `muscleGroup`: normalizing does not read either
   * of them, so the type here is a promise of the server's.
   */
  name?: string;
  /** What the owner wrote about the exercise. */
  muscleGroup?: string | null;
  thumbnailUrl: string | null;
  thumbnailSmallUrl: string | null;
  thumbnailMediumUrl: string | null;
  /** The progressive film. */
  videoUrl: string | null;
  /** The master playlist. */
  hlsUrl: string | null;
  hlsReady: boolean;
  hlsVersion: string | null;
  previewGifUrl: string | null;
  likedByMe: boolean;
  likeCount: number;
  commentCount: number;
  ownerUsername: string | null;
  isOwner: boolean;
  processingStatus: ExerciseProcessingStatus;
  /** Empty unless the processing failed. */
  processingError: string;
  processingStartedAt: string | null;
  processingFinishedAt: string | null;
}

/** Whoever made the exercise, as far as the server says. */
export const exerciseOwner = (answer: unknown): string | null => {
  const { text, value } = read(answer);
  // An empty name counts as a missing one, because `||` passes over it: first the record's own
  // field, then the profile, then null.
  return text('ownerUsername') || read(value('createdByProfile')).text('username') || null;
};

/**
 * The answer is spread first, so that the fields read below replace the raw ones of the same name.
 * Spread last, it would bring the raw values back.
 */
export function normalizeExercise(answer: object): Exercise {
  const { text, number, flag } = read(answer);
  return {
    ...answer,
    id: text('id'),
    thumbnailUrl: exerciseThumbnailUrl(answer),
    thumbnailSmallUrl: exerciseThumbnailSmallUrl(answer),
    thumbnailMediumUrl: exerciseThumbnailMediumUrl(answer),
    videoUrl: exerciseVideoUrl(answer),
    hlsUrl: exerciseHlsUrl(answer),
    hlsReady: exerciseHlsReady(answer),
    hlsVersion: exerciseHlsVersion(answer),
    previewGifUrl: exercisePreviewGifUrl(answer),
    likedByMe: flag('likedByMe'),
    likeCount: number('likeCount'),
    commentCount: number('commentCount'),
    ownerUsername: exerciseOwner(answer),
    isOwner: flag('isOwner'),
    processingStatus: normalizeExerciseProcessingStatus(answer),
    processingError: text('processingError'),
    processingStartedAt: text('processingStartedAt', null),
    processingFinishedAt: text('processingFinishedAt', null),
  };
}

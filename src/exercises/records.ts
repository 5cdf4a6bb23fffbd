import { type Fields, firstOf, firstTextOf } from './fields';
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

const flagOf = (answer: object, name: string, otherName: string): boolean => {
  const flag = firstOf(answer, name);
  return typeof flag === 'boolean' ? flag : Boolean(firstOf(answer, otherName));
};
const countOf = (answer: object, ...names: string[]): number => Number(firstOf(answer, ...names)) || 0;

export const normalizeExercise = (answer: object): Exercise => ({
  ...answer,
  id: String(firstOf(answer, 'id')),
  thumbnailUrl: exerciseThumbnailUrl(answer),
  thumbnailSmallUrl: exerciseThumbnailSmallUrl(answer),
  thumbnailMediumUrl: exerciseThumbnailMediumUrl(answer),
  videoUrl: exerciseVideoUrl(answer),
  hlsUrl: exerciseHlsUrl(answer),
  hlsReady: exerciseHlsReady(answer),
  hlsVersion: exerciseHlsVersion(answer),
  previewGifUrl: exercisePreviewGifUrl(answer),
  likedByMe: flagOf(answer, 'likedByMe', 'liked_by_me'),
  likeCount: countOf(answer, 'likeCount', 'like_count'),
  commentCount: countOf(answer, 'commentCount', 'comment_count'),
  ownerUsername:
    firstTextOf(answer, 'ownerUsername', 'owner_username') ??
    firstTextOf(firstOf(answer, 'createdByProfile') as Fields, 'username') ??
    firstTextOf(firstOf(answer, 'created_by_profile') as Fields, 'username'),
  isOwner: flagOf(answer, 'isOwner', 'is_owner'),
  processingStatus: normalizeExerciseProcessingStatus(answer),
  processingError: String(firstOf(answer, 'processingError', 'processing_error') ?? ''),
  processingStartedAt: firstTextOf(answer, 'processingStartedAt', 'processing_started_at'),
  processingFinishedAt: firstTextOf(answer, 'processingFinishedAt', 'processing_finished_at'),
});

/** Known records take over the incoming fields where they stand; new ones follow at the end. */
export function mergeById<Item extends { id: string | number }>(
  current: readonly Item[],
  incoming: readonly Item[],
): Item[] {
  const merged = new Map(current.map((item) => [String(item.id), item]));
  for (const item of incoming) merged.set(String(item.id), { ...merged.get(String(item.id)), ...item });
  return [...merged.values()];
}

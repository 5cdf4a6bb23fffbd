import { getFullUrl } from '@/core/address';

import { type Fields, firstOf, firstTextOf } from './fields';

// Where an exercise's film and pictures lie. All of them take a record as the server sends it, or as the app keeps it.

const addressFrom =
  (...keys: string[]) =>
  (exercise: Fields): string | null =>
    getFullUrl(firstTextOf(exercise, ...keys));

const fullThumbnail = ['thumbnailUrl', 'thumbnail_url'];

/** The progressive film. */
export const exerciseVideoUrl = addressFrom('videoUrl', 'video_url');
/** The master playlist. */
export const exerciseHlsUrl = addressFrom('hlsUrl', 'hls_url');
export const exerciseThumbnailUrl = addressFrom(...fullThumbnail);
export const exerciseThumbnailSmallUrl = addressFrom('thumbnailSmallUrl', 'thumbnail_small_url', ...fullThumbnail);
export const exerciseThumbnailMediumUrl = addressFrom('thumbnailMediumUrl', 'thumbnail_medium_url', ...fullThumbnail);
export const exercisePreviewGifUrl = addressFrom('previewGifUrl', 'preview_gif_url');

export const exerciseHlsVersion = (exercise: Fields): string | null =>
  firstTextOf(exercise, 'hlsVersion', 'hls_version');

export const exerciseHlsReady = (exercise: Fields): boolean =>
  Boolean(firstOf(exercise, 'hlsReady', 'hls_ready') ?? exerciseHlsUrl(exercise));

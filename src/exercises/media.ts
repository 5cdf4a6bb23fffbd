import { getFullUrl } from '@/core/api/address';
import { read } from '@/core/api/fields';

// Where an exercise's film and pictures lie. All of them take a record as the server sends it, or as the app keeps it.

const addressFrom =
  (...names: string[]) =>
  (exercise: unknown): string | null => {
    const { text } = read(exercise);
    return getFullUrl(names.map((name) => text(name)).find(Boolean));
  };

/** The progressive film. */
export const exerciseVideoUrl = addressFrom('videoUrl');
/** The master playlist. */
export const exerciseHlsUrl = addressFrom('hlsUrl');
export const exerciseThumbnailUrl = addressFrom('thumbnailUrl');
export const exerciseThumbnailSmallUrl = addressFrom('thumbnailSmallUrl', 'thumbnailUrl');
export const exerciseThumbnailMediumUrl = addressFrom('thumbnailMediumUrl', 'thumbnailUrl');
export const exercisePreviewGifUrl = addressFrom('previewGifUrl');

export const exerciseHlsVersion = (exercise: unknown): string | null => read(exercise).text('hlsVersion') || null;

export const exerciseHlsReady = (exercise: unknown): boolean =>
  Boolean(read(exercise).value('hlsReady') ?? exerciseHlsUrl(exercise));

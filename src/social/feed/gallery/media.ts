/*
 * Chooses the address from which a media item is drawn or played; an empty address counts as none
 * and gives null.
 */
import type { PostMediaItem } from '../records';

export const pictureOf = ({ type, imageUrl, thumbnailUrl }: PostMediaItem) =>
  (type === 'image' ? imageUrl : thumbnailUrl) || null;

/** Where a film plays from. */
export const filmOf = ({ type, hlsUrl, videoUrl }: PostMediaItem) =>
  type === 'video' ? hlsUrl || videoUrl || null : null;

export const canPlay = (item: PostMediaItem) => item.status === 'ready' && filmOf(item) !== null;

import type { PickedMedia } from '@/native/mediaPicker/types';

/** A photo or video that goes with a post. */
export interface ShareAttachment {
  /** Made on the phone. It names the uploaded item to the server, so that a repeated upload adds nothing. */
  id: string;
  type: 'image' | 'video';
  uri: string;
  filename?: string;
  mimeType?: string;
  width?: number;
  height?: number;
  durationMs?: number | null;
}

export const MOST_ATTACHMENTS = 4;

const randomPart = () => Math.random().toString(36).slice(2, 8).padEnd(6, '0');

export const toAttachment = ({ fileName, ...media }: PickedMedia, index: number): ShareAttachment => ({
  ...media,
  id: `${Date.now()}-${index}-${randomPart()}`,
  filename: fileName,
});

/** What one of a post's photos and videos is called; `place` counts from 0. */
export const nameOf = ({ type }: Pick<ShareAttachment, 'type'>, place: number): string =>
  type === 'image' ? `Photo ${place + 1}` : 'Video';

/** A post has one video at most: further ones are skipped. `tooMany` are those that it has no room for. */
export function withPicked(attached: readonly ShareAttachment[], picked: readonly ShareAttachment[]) {
  const kept = [...attached];
  for (const item of picked) {
    if (item.type === 'image' || !kept.some(({ type }) => type === 'video')) kept.push(item);
  }
  return {
    attachments: kept.slice(0, MOST_ATTACHMENTS),
    hasSkippedVideos: kept.length < attached.length + picked.length,
    tooMany: kept.slice(MOST_ATTACHMENTS),
  };
}

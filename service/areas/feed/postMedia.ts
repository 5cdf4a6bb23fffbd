/*
 * Takes in the photos and videos of posts, removes them, and describes them for the app. Receiving
 * only stores files; the row is made later by the caller, who must call deleteReceived if it makes
 * none, or the files stay behind. Once there is a row, removeMedia clears both.
 */
import { join } from 'node:path';

import type { FastifyRequest } from 'fastify';

import type { Data } from '../../data';
import { id, number, oneOf, optional, record } from '../../input';
import { deleteFilm, filmAddress, type Film, type FilmFile } from '../../media/film';
import { deletePhoto, keepPhoto, photoAddress, type Photo } from '../../media/photo';
import { keepVideo, receiveForm, VIDEO_FILES } from '../../media/videoForm';
import type { Filmed } from '../../media/videoWork';
import { defineTable } from '../../table';

/** A photo or a video of a post. */
export interface PostMedium extends Filmed {
  postId: string;
  /** The phone's own name for it, by which a repeated upload is known. */
  clientId: string;
  /** Null for a video. */
  photo: Photo | null;
  durationMs: number | null;
}

export const postMedia = defineTable<PostMedium>('postMedia', String);

interface ReceivedMedium extends Pick<PostMedium, 'clientId' | 'photo' | 'durationMs'> {
  video: Film | null;
}

/**
 * The form's "file" is stored under the name photo, which is where receiveMedium picks it up
 * again.
 */
const FILES = new Map([...VIDEO_FILES, ['file', 'photo']]);
const readFields = record({
  type: oneOf('image', 'video'),
  clientId: id,
  durationMs: optional(number({ min: 0, max: Number.MAX_SAFE_INTEGER }), null),
});

export const receiveMedium = (request: FastifyRequest, uploadDir: string): Promise<ReceivedMedium> =>
  receiveForm(request, uploadDir, FILES, async (folder, fields) => {
    // The type isn't kept: from here on a medium is an image exactly when its photo isn't null.
    const { type, ...medium } = readFields(fields);
    return type === 'image'
      ? { ...medium, photo: await keepPhoto(join(folder, 'photo'), uploadDir), video: null }
      : { ...medium, photo: null, video: await keepVideo(folder, uploadDir) };
  });

export async function deleteReceived(uploadDir: string, { photo, video }: ReceivedMedium): Promise<void> {
  if (photo) await deletePhoto(uploadDir, photo);
  await deleteFilm(uploadDir, video);
}

export function removeMedia(data: Data, uploadDir: string, ids: readonly string[]): void {
  const table = data.table(postMedia);
  // Ids without a row are passed over, so a list that was partly removed before does no harm.
  for (const medium of ids.flatMap((id) => table.get(id) ?? [])) {
    table.remove(medium.id);
    // Not awaited: the row is gone at once, and the files follow after the caller has gone on.
    if (medium.photo) void deletePhoto(uploadDir, medium.photo);
    void deleteFilm(uploadDir, medium.film);
    void deleteFilm(uploadDir, medium.upload);
  }
}

/** As the app reads it. `address` makes a path absolute. */
export function mediumRecord(medium: Readonly<PostMedium>, order: number, address: (path: string) => string) {
  const { id, photo, film, upload, processingStatus, durationMs } = medium;
  // Until there is a film, the upload can already give the thumbnail. The addresses for playing
  // need the film itself and stay null till then.
  const shown = film ?? upload;
  // Null unless the file is listed, so the app never gets an address for something that hasn't
  // been made yet.
  const fileOf = (file: FilmFile) => (shown?.files.includes(file) ? address(`${filmAddress(shown)}${file}`) : null);
  const picture = photo && address(photoAddress(photo));
  const hlsUrl = film && fileOf('master.m3u8');
  return {
    id,
    type: photo ? 'image' : 'video',
    status: processingStatus,
    order,
    imageUrl: picture,
    thumbnailUrl: picture ?? fileOf('thumb.jpg'),
    videoUrl: film && fileOf('video.mp4'),
    hlsUrl,
    hlsReady: hlsUrl !== null,
    hlsVersion: hlsUrl && film!.id,
    width: photo?.width ?? null,
    height: photo?.height ?? null,
    durationMs,
  };
}

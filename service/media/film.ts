import { rm } from 'node:fs/promises';
import { join } from 'node:path';

/** What a film's folder holds, beside the folders of the stream's variants. */
export const FILM_FILES = [
  'master.m3u8',
  'video.mp4',
  'thumb.jpg',
  'thumb-medium.jpg',
  'thumb-small.jpg',
  'preview.gif',
] as const;
export type FilmFile = (typeof FILM_FILES)[number];

/** A video with its pictures, in a folder of its own whose files never change: a new video gets a new folder. */
export interface Film {
  /** Also the name of its folder. */
  id: string;
  /** Those of the demo data come with the service and are never deleted. */
  isDemo: boolean;
  files: FilmFile[];
}

export const filmAddress = ({ id, isDemo }: Film) => `/media/${isDemo ? 'demo' : 'uploads'}/exercises/${id}/`;

/** Where an uploaded film lies. */
export const filmFolder = (uploadDir: string, film: Film) => join(uploadDir, 'exercises', film.id);

/** Whoever asks for it has done their part: files that can't be deleted are no reason to fail. */
export async function deleteFilm(uploadDir: string, film: Film | null): Promise<void> {
  if (!film || film.isDemo) return;
  const folder = filmFolder(uploadDir, film);
  await rm(folder, { recursive: true, force: true, maxRetries: 3 }).catch((error: Error) => {
    console.error(`Could not delete ${folder}: ${error.message}`);
  });
}

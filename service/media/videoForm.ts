import { randomUUID } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { mkdir, readFile, rename, rm, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { pipeline } from 'node:stream/promises';

import type { FastifyRequest } from 'fastify';

import { filmFolder, type Film, type FilmFile } from './film';
import { pictureType } from './pictures';
import { Refusal } from '../refusal';
import { SOURCE } from './video';

const MAX_MEGABYTES = 250;
const MAX_PICTURE_BYTES = 10 * 1024 * 1024;

/** The files that a video comes with. */
export const VIDEO_FILES: ReadonlyMap<string, string> = new Map([
  ['video', SOURCE],
  ['thumbnail', 'thumb.jpg'],
  ['previewGif', 'preview.gif'],
]);

/** Until an upload is complete it lies apart, so that the next start can delete what a crash left. */
const incomingDir = (uploadDir: string) => join(uploadDir, 'incoming');
export const deleteHalfUploads = (uploadDir: string) => rm(incomingDir(uploadDir), { recursive: true, force: true });

/**
 * Writes the files of a form to the disk while they arrive: a video may be larger than the memory. `names` has the fields
 * and the names under which their files are kept. `keep` gets the folder, which is gone afterwards, and the other fields.
 */
export async function receiveForm<Kept>(
  request: FastifyRequest,
  uploadDir: string,
  names: ReadonlyMap<string, string>,
  keep: (folder: string, fields: Record<string, unknown>) => Promise<Kept>,
): Promise<Kept> {
  const folder = join(incomingDir(uploadDir), randomUUID());
  await mkdir(folder, { recursive: true });
  const fields: [string, unknown][] = [];
  try {
    for await (const part of request.parts({ limits: { fileSize: MAX_MEGABYTES * 1024 * 1024, files: names.size } })) {
      const name = names.get(part.fieldname);
      if (part.type !== 'file') fields.push([part.fieldname, part.value]);
      else if (name) await pipeline(part.file, createWriteStream(join(folder, name)));
      else part.file.resume();
    }
    return await keep(folder, Object.fromEntries(fields));
  } catch (error) {
    throw explain(error);
  } finally {
    await rm(folder, { recursive: true, force: true });
  }
}

/** An uploaded video with its pictures. */
export const receiveVideo = (request: FastifyRequest, uploadDir: string): Promise<Film> =>
  receiveForm(request, uploadDir, VIDEO_FILES, (folder) => keepVideo(folder, uploadDir));

export async function keepVideo(folder: string, uploadDir: string): Promise<Film> {
  if (!(await sizeOf(join(folder, SOURCE)))) throw new Refusal(400, 'Choose a video to upload.');
  const film: Film = { id: randomUUID(), isDemo: false, files: await keepPictures(folder) };
  await mkdir(join(uploadDir, 'exercises'), { recursive: true });
  await rename(folder, filmFolder(uploadDir, film));
  return film;
}

function explain(error: unknown): unknown {
  switch ((error as NodeJS.ErrnoException).code) {
    case 'FST_REQ_FILE_TOO_LARGE':
      return new Refusal(413, `This video is larger than ${MAX_MEGABYTES} MB.`);
    case 'ENOSPC':
      return new Refusal(507, 'The server has no room left for this video.');
    case 'ECONNRESET':
      return new Refusal(400, 'The upload broke off.');
    default:
      return error;
  }
}

const sizeOf = (file: string) =>
  stat(file).then(
    ({ size }) => size,
    () => 0,
  );

/** Pictures that are none, or too large, are made from the video later. */
async function keepPictures(folder: string): Promise<FilmFile[]> {
  const kept: FilmFile[] = [];
  for (const [name, isRight] of [
    ['thumb.jpg', (bytes: Buffer) => pictureType(bytes) === 'jpg'],
    ['preview.gif', (bytes: Buffer) => bytes.toString('latin1', 0, 4) === 'GIF8'],
  ] as const) {
    const file = join(folder, name);
    const size = await sizeOf(file);
    if (size > 0 && size <= MAX_PICTURE_BYTES && isRight(await readFile(file))) kept.push(name);
    else await rm(file, { force: true });
  }
  return kept;
}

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

/** The fields of the form, and the names under which their files are kept. */
const NAMES = new Map([
  ['video', SOURCE],
  ['thumbnail', 'thumb.jpg'],
  ['previewGif', 'preview.gif'],
]);

/** Until an upload is complete it lies apart, so that the next start can delete what a crash left. */
const incomingDir = (uploadDir: string) => join(uploadDir, 'incoming');
export const deleteHalfUploads = (uploadDir: string) => rm(incomingDir(uploadDir), { recursive: true, force: true });

/** Writes an uploaded video and its pictures to the disk while they arrive: a video may be larger than the memory. */
export async function receiveVideo(request: FastifyRequest, uploadDir: string): Promise<Film> {
  const film: Film = { id: randomUUID(), isDemo: false, files: [] };
  const incoming = join(incomingDir(uploadDir), film.id);
  await mkdir(incoming, { recursive: true });
  try {
    for await (const part of request.parts({ limits: { fileSize: MAX_MEGABYTES * 1024 * 1024, files: NAMES.size } })) {
      const name = NAMES.get(part.fieldname);
      if (part.type !== 'file') continue;
      if (name) await pipeline(part.file, createWriteStream(join(incoming, name)));
      else part.file.resume();
    }
    if (!(await sizeOf(join(incoming, SOURCE)))) throw new Refusal(400, 'Choose a video to upload.');
    film.files = await keepPictures(incoming);
    await mkdir(join(uploadDir, 'exercises'), { recursive: true });
    await rename(incoming, filmFolder(uploadDir, film));
    return film;
  } catch (error) {
    await rm(incoming, { recursive: true, force: true });
    throw explain(error);
  }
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

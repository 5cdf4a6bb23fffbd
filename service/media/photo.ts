import { randomUUID } from 'node:crypto';
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

import { Refusal } from '../refusal';
import { pictureType } from './pictures';
import { hasVideoTools, runVideoTool } from './videoTools';
import { withoutPlace } from './withoutPlace';

const MAX_MEGABYTES = 30;
/** As wide as any phone shows it. */
const MAX_WIDTH = 1080;
/** How ffmpeg reads a picture. Left to guess, it could take a file for one that names other files. */
const FORMATS = { jpg: 'jpeg_pipe', png: 'png_pipe', webp: 'webp_pipe' };

/** A photo that somebody posted. Its file never changes. */
export interface Photo {
  file: string;
  /** Those of the demo data come with the service and are never deleted. */
  isDemo: boolean;
  width: number | null;
  height: number | null;
}

const photoDir = (uploadDir: string) => join(uploadDir, 'photos');
export const photoAddress = ({ file, isDemo }: Photo) => `/media/${isDemo ? 'demo' : 'uploads'}/photos/${file}`;

/**
 * Keeps an uploaded photo upright, no larger than it is shown, and without where and when it was taken. Without ffmpeg it
 * keeps its size.
 */
export async function keepPhoto(source: string, uploadDir: string): Promise<Photo> {
  const bytes = await readFile(source).catch(() => Buffer.alloc(0));
  const type = pictureType(bytes);
  if (!type) throw new Refusal(400, 'This file is no photo that can be shown.');
  if (bytes.length > MAX_MEGABYTES * 1024 * 1024)
    throw new Refusal(413, `This photo is larger than ${MAX_MEGABYTES} MB.`);

  await mkdir(photoDir(uploadDir), { recursive: true });
  const id = randomUUID();
  if (!(await hasVideoTools())) {
    const file = `${id}.${type}`;
    await writeFile(join(photoDir(uploadDir), file), withoutPlace(bytes, type));
    return { file, isDemo: false, width: null, height: null };
  }
  const file = `${id}.jpg`;
  const target = join(photoDir(uploadDir), file);
  try {
    const smaller = ['-vf', `scale='min(${MAX_WIDTH},iw)':-2`, '-map_metadata', '-1', '-frames:v', '1', '-q:v', '4'];
    await runVideoTool('ffmpeg', ['-v', 'error', '-nostdin', '-f', FORMATS[type], '-i', source, ...smaller, target]);
    return { file, isDemo: false, ...(await sizeOf(target)) };
  } catch (error) {
    await rm(target, { force: true });
    console.error('A photo could not be processed:', error);
    throw new Refusal(400, 'This photo could not be read.');
  }
}

async function sizeOf(file: string): Promise<{ width: number; height: number }> {
  const wanted = ['-show_entries', 'stream=width,height', '-of', 'csv=p=0'];
  const size = await runVideoTool('ffprobe', ['-v', 'error', ...wanted, file]);
  const [width = 0, height = 0] = size.trim().split(',').map(Number);
  return { width, height };
}

export async function deletePhoto(uploadDir: string, { file, isDemo }: Photo): Promise<void> {
  if (isDemo) return;
  await rm(join(photoDir(uploadDir), file), { force: true }).catch((error: Error) => {
    console.error(`Could not delete ${file}: ${error.message}`);
  });
}

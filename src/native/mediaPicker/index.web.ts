import { durationOf } from '../videoView/durationOf';
import { keepToLength } from './keepToLength';
import type { PickedMedia, PickMedia, PickPhoto, PickVideo, RequestLibraryAccess } from './types';

/** Opens the browser's dialog, which knows neither a number nor a length. */
const chooseFiles = (accept: string, multiple: boolean) =>
  new Promise<File[]>((resolve) => {
    const input = document.createElement('input');
    Object.assign(input, { type: 'file', accept, multiple });
    input.addEventListener('cancel', () => resolve([]));
    input.addEventListener('change', () => resolve([...(input.files ?? [])]));
    input.click();
  });

const toFile = (file: File) => ({ uri: URL.createObjectURL(file), fileName: file.name, mimeType: file.type });

async function measurePhoto(uri: string) {
  const photo = new Image();
  photo.src = uri;
  await photo.decode();
  return { width: photo.naturalWidth, height: photo.naturalHeight };
}

async function measureVideo(uri: string) {
  const video = document.createElement('video');
  video.preload = 'metadata';
  video.src = uri;
  await new Promise((resolve, reject) => {
    video.addEventListener('loadedmetadata', resolve);
    video.addEventListener('error', reject);
  });
  const durationMs = Math.round((await durationOf(video)) * 1000);
  return { width: video.videoWidth, height: video.videoHeight, durationMs };
}

async function toMedia(file: File): Promise<PickedMedia | null> {
  const picked = toFile(file);
  try {
    return file.type.startsWith('video/')
      ? { ...picked, type: 'video', ...(await measureVideo(picked.uri)) }
      : { ...picked, type: 'image', ...(await measurePhoto(picked.uri)) };
  } catch {
    URL.revokeObjectURL(picked.uri);
    return null;
  }
}

export const pickVideo = (async () => {
  const [file] = await chooseFiles('video/*', false);
  return file ? toFile(file) : null;
}) satisfies PickVideo;

/** A browser can't ask which part is meant: it is the middle. */
async function cutSquare(photo: ImageBitmap, quality: number): Promise<Blob> {
  const side = Math.min(photo.width, photo.height);
  const canvas = new OffscreenCanvas(side, side);
  canvas.getContext('2d')!.drawImage(photo, (side - photo.width) / 2, (side - photo.height) / 2);
  return canvas.convertToBlob({ type: 'image/jpeg', quality });
}

export const pickPhoto = (async ({ quality, square }) => {
  const [file] = await chooseFiles('image/*', false);
  if (!file) return null;
  const photo = await createImageBitmap(file);
  if (!square) return toFile(file);
  return { uri: URL.createObjectURL(await cutSquare(photo, quality)), mimeType: 'image/jpeg' };
}) satisfies PickPhoto;

export const requestLibraryAccess = (async () => true) satisfies RequestLibraryAccess;

export const pickMedia = (async (limits) => {
  const files = await chooseFiles('image/*,video/*', limits.count > 1);
  return keepToLength(await Promise.all(files.map(toMedia)), limits.videoSeconds);
}) satisfies PickMedia;

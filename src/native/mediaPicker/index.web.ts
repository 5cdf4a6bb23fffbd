/*
 * Picks files through a hidden file input and describes them by object URLs. For `pickMedia` each
 * video is also loaded far enough to learn its size and length. One that fails to load gets no
 * `durationMs`, which `keepToLength` takes as unreadable.
 */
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
    // Both listeners are in place before the dialog opens, so either answer settles the promise.
    input.click();
  });

/**
 * The URL keeps the file's data reachable until it is revoked or the page goes.
 */
const toFile = (file: File) => ({ uri: URL.createObjectURL(file), fileName: file.name, mimeType: file.type });

async function measureVideo(uri: string) {
  const video = document.createElement('video');
  video.preload = 'metadata';
  video.src = uri;
  await new Promise((resolve, reject) => {
    video.addEventListener('loadedmetadata', resolve);
    video.addEventListener('error', reject);
  });
  // `durationOf` is awaited in seconds: 60.04 becomes 60,040 ms.
  const durationMs = Math.round((await durationOf(video)) * 1000);
  return { width: video.videoWidth, height: video.videoHeight, durationMs };
}

async function toMedia(file: File): Promise<PickedMedia> {
  const picked = toFile(file);
  if (!file.type.startsWith('video/')) return { ...picked, type: 'image' };
  // A failed measurement spreads undefined, which adds no fields, so one broken video doesn't
  // reject the whole pick.
  return { ...picked, type: 'video', ...(await measureVideo(picked.uri).catch(() => undefined)) };
}

export const pickVideo = (async () => {
  const [file] = await chooseFiles('video/*', false);
  return file ? toFile(file) : null;
}) satisfies PickVideo;

export const pickPhoto = (async ({ square, whole }) => {
  const [file] = await chooseFiles('image/*', false);
  if (!file) return null;
  // Decoding rejects for what is no picture; closing the bitmap frees its pixels at once.
  if (!square && !whole) (await createImageBitmap(file)).close();
  return toFile(file);
}) satisfies PickPhoto;

export const requestLibraryAccess = (async () => true) satisfies RequestLibraryAccess;

export const pickMedia = (async (limits) => {
  const files = await chooseFiles('image/*,video/*', limits.count > 1);
  return keepToLength(await Promise.all(files.map(toMedia)), limits.videoSeconds);
}) satisfies PickMedia;

// Browsers only.
import { files } from '@/native/files';

import { findVideoPlace } from './videoFolder';

const endings: Record<string, string> = {
  'image/gif': 'gif',
  'image/jpeg': 'jpg',
  'video/mp4': 'mp4',
  'video/webm': 'webm',
};

/** Stores what belongs together under one new name, and gives the addresses in order. */
export async function storeTogether(...contents: Blob[]): Promise<string[]> {
  const place = await findVideoPlace();
  return Promise.all(contents.map((content) => store(content, `${place}.${endings[content.type]}`)));
}

async function store(content: Blob, uri: string): Promise<string> {
  const address = URL.createObjectURL(content);
  try {
    await files.copy(address, uri);
    return uri;
  } catch (error) {
    if (error instanceof DOMException && error.name === 'QuotaExceededError') {
      throw new Error('There is not enough space left on this device for the video.');
    }
    throw error;
  } finally {
    URL.revokeObjectURL(address);
  }
}

/** Reads the app's own files and what a picker gave. */
export async function readVideo(uri: string): Promise<Blob> {
  const answer = await fetch(uri).catch(() => undefined);
  if (!answer?.ok) throw new Error('The video is not on this device any more.');
  return answer.blob();
}
